#include "engine/content/FieldReader.h"

#include "engine/content/AssetStore.h"
#include "engine/content/Problems.h"
#include "engine/content/Template.h"

using Shape = ValueType::Shape;

namespace {

bool isChecking = false;

const ValueType& ItemType(const Field& field)
{
    return field.type->shape == Shape::List ? *field.type->item : *field.type;
}

}

const Field* FieldSet::Find(std::string_view name) const
{
    if (kind)
        return kind->FindField(name);
    const auto found = std::ranges::find(*record, name, &Field::name);
    return found != record->end() ? &*found : nullptr;
}

const Field& FieldSet::Require(std::string_view name) const
{
    if (const Field* field = Find(name))
        return *field;
    std::string names;
    for (const Field& field : kind ? kind->AllFields() : *record)
        names += std::string(names.empty() ? "" : ", ") + field.name;
    Refuse("there is no field {}; there {}", name, names.empty() ? "are none" : "are " + names);
}

void FieldReader::ReadFields(const FieldSet& fields, void* owner, pugi::xml_node element)
{
    for (const pugi::xml_attribute attribute : element.attributes())
        Try(element, attribute, [&] {
            const Field& field = fields.Require(attribute.name());
            if (element.attribute(attribute.name()) != attribute)
                Refuse("it is written twice");
            ReadAttribute(field, field.In(owner), attribute.value());
        });
    for (const pugi::xml_node child : element.children())
        Try(child, {}, [&] {
            if (child.type() != pugi::node_element)
                Refuse("an element is expected");
            const Field& field = fields.Require(child.name());
            ReadChild(field, field.In(owner), child);
        });
}

void FieldReader::ReadAttribute(const Field& field, void* value, std::string_view text)
{
    switch (field.type->shape) {
    case Shape::Plain:
    case Shape::Reference:
    case Shape::Asset:
        ReadText(*field.type, value, text);
        break;
    case Shape::List:
        if (!text.empty())
            Refuse("a list has one element <{}> for each item", field.name);
        field.type->clear(value);
        break;
    case Shape::Event:
        if (!text.empty())
            Refuse("an event has one element <{}> for each listener", field.name);
        static_cast<EventBase*>(value)->authored.clear();
        break;
    case Shape::Record:
        Refuse("a record is written as an element <{}>", field.name);
    }
}

void FieldReader::ReadChild(const Field& field, void* value, pugi::xml_node element)
{
    // What a file writes stands in place of what was there, all items or listeners together.
    const bool isFirst = !element.previous_sibling(element.name());
    const Shape shape = field.type->shape;
    if (shape == Shape::Event) {
        EventBase& event = *static_cast<EventBase*>(value);
        if (isFirst)
            event.authored.clear();
        event.authored.push_back(ReadListener(event, element));
        return;
    }
    if (shape != Shape::List && shape != Shape::Record)
        Refuse("it is written as an attribute");
    if (shape == Shape::List && isFirst)
        field.type->clear(value);
    if (shape == Shape::Record && !isFirst)
        Refuse("it is written twice");

    const ValueType& type = ItemType(field);
    void* item = shape == Shape::List ? field.type->append(value) : value;
    if (type.shape == Shape::Record)
        ReadFields({nullptr, type.fields}, item, element);
    else if (element.first_attribute() || element.first_child().next_sibling())
        Refuse("only a text is expected");
    else
        ReadText(type, item, element.child_value());
}

void FieldReader::ReadText(const ValueType& type, void* value, std::string_view text)
{
    if (type.shape == Shape::Plain) {
        if (!type.fromText(value, text))
            Refuse("\"{}\" isn't what is expected: {}", text, type.name);
    } else if (type.shape == Shape::Reference) {
        const bool isAnything = type.target == &kindOf<Referable>;
        if (!isAnything && !*type.target)
            Refuse("the kind that it leads to isn't registered");
        *static_cast<Ref<Referable>*>(value) =
            text.empty() ? Ref<Referable>() : FindReference(text, isAnything ? nullptr : *type.target);
    } else if (type.shape == Shape::Asset) {
        if (!*type.asset)
            Refuse("no loader is registered for such assets");
        const AssetStore::Entry asset = text.empty() ? nullptr : AssetStore::Find(**type.asset, text);
        if (!asset && !text.empty())
            throw MissingAsset((*type.asset)->name, text);
        if (!isChecking)
            type.setAsset(value, asset ? AssetStore::Finish(*asset) : nullptr);
    } else
        Refuse("a list of lists needs a record in between");
}

Ref<Referable> FieldReader::FindReference(std::string_view path, const Kind* wanted)
{
    if (!path.starts_with('@'))
        Refuse("only templates are in reach here, such as \"@props/lamp\"");
    return FindInTemplate(path.substr(1), wanted);
}

AuthoredListener FieldReader::ReadListener(const EventBase&, pugi::xml_node)
{
    Refuse("only components in templates have listeners");
}

void FieldReader::Report(pugi::xml_node node, pugi::xml_attribute attribute, const std::exception& exception)
{
    std::string what = attribute.name();
    if (!attribute)
        what = node.type() == pugi::node_element ? fmt::format("<{}>", node.name()) : "text";
    const std::string fault =
        fmt::format("{}: {}: {}", file.PlaceOf(node, attribute), what, exception.what());
    Problems::Add(fault);
    if (!dynamic_cast<const MissingAsset*>(&exception)) // the rest is sound without it
        FailWith(fault);
}

void FieldReader::FailWith(const std::string& fault)
{
    if (firstFault.empty())
        firstFault = fault;
}

void FieldReader::RequireSuccess() const
{
    if (!firstFault.empty())
        throw std::runtime_error(firstFault);
}

void FieldReader::BeginCheck()
{
    isChecking = true;
}

bool FieldReader::IsChecking()
{
    return isChecking;
}

void CollectNeeds(const FieldSet& fields, pugi::xml_node element, std::vector<AssetNeed>& needs)
{
    const auto add = [&needs](const ValueType& type, std::string_view text) {
        if (type.shape == Shape::Asset && *type.asset && !text.empty())
            needs.push_back({*type.asset, std::string(text)});
        else if (type.shape == Shape::Reference && text.starts_with('@'))
            needs.push_back({assetTypeOf<SceneObject>, std::string(text.substr(1, text.rfind(':') - 1))});
    };
    for (const pugi::xml_attribute attribute : element.attributes())
        if (const Field* field = fields.Find(attribute.name()))
            add(*field->type, attribute.value());
    for (const pugi::xml_node child : element.children())
        if (const Field* field = fields.Find(child.name())) {
            const ValueType& type = ItemType(*field);
            if (type.shape == Shape::Record)
                CollectNeeds({nullptr, type.fields}, child, needs);
            else
                add(type, child.child_value());
        }
}
