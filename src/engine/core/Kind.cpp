#include "engine/core/Kind.h"

#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/core/Members.h"

#include <algorithm>
#include <stdexcept>

KIND(Component, Referable) {}

namespace {

std::vector<const Kind*>& Registered()
{
    static std::vector<const Kind*> kinds;
    return kinds;
}

std::string WithDots(std::string_view name)
{
    std::string text;
    for (size_t i = 0; i < name.size(); ++i)
        if (name.substr(i, 2) == "::") {
            text += '.';
            ++i;
        } else
            text += name[i];
    return text;
}

}

Kind::Kind(std::string_view typeName, const Kind* const* baseKind, Component* (*makeOne)(), Callbacks handled,
           const MemberList& listed)
    : name(WithDots(typeName)), shortName(std::string_view(name).substr(name.rfind('.') + 1)), base(baseKind),
      create(makeOne), callbacks(handled), number(uint32_t(Registered().size())), members(listed)
{
    Registered().push_back(this);
}

bool Kind::IsA(const Kind& other) const
{
    const Kind* kind = this;
    while (kind && kind != &other)
        kind = kind->Base();
    return kind;
}

const std::vector<Field>& Kind::AllFields() const
{
    if (allFields.empty()) {
        if (const Kind* parent = Base())
            allFields = parent->AllFields();
        allFields.insert(allFields.end(), members.fields.begin(), members.fields.end());
    }
    return allFields;
}

const Field* Kind::FindField(std::string_view fieldName) const
{
    for (const Kind* kind = this; kind; kind = kind->Base())
        for (const Field& field : kind->members.fields)
            if (field.name == fieldName)
                return &field;
    return nullptr;
}

const Operation* Kind::FindOperation(std::string_view operationName,
                                     std::span<const ArgumentKind> parameters) const
{
    for (const Kind* kind = this; kind; kind = kind->Base())
        for (const Operation& operation : kind->members.operations)
            if (operation.name == operationName && std::ranges::equal(operation.parameters, parameters))
                return &operation;
    return nullptr;
}

const Operation* Kind::FindOperationFor(std::string_view operationName,
                                        std::span<const Value> arguments) const
{
    std::array<ArgumentKind, 8> kinds;
    if (arguments.size() > kinds.size())
        return nullptr;
    std::ranges::transform(arguments, kinds.begin(), &KindOfArgument);
    return FindOperation(operationName, {kinds.data(), arguments.size()});
}

Component* Kind::Make(SceneObject& object) const
{
    if (!create)
        throw std::logic_error(name + " is abstract and can't be added to " + object.Name());
    Component* component = create();
    component->kind = this;
    component->object = &object;
    return component;
}

const Kind* Kinds::Find(std::string_view fullName)
{
    const auto found = std::ranges::find(Registered(), fullName, &Kind::Name);
    return found != Registered().end() ? *found : nullptr;
}

const std::vector<const Kind*>& Kinds::All()
{
    return Registered();
}

void RequireKind(const Ref<Referable>& object, const Kind* wanted)
{
    const Referable* target = object.Get();
    if (target && wanted && !target->GetKind().IsA(*wanted))
        throw std::invalid_argument("a " + wanted->Name() + " is needed, not a " + target->GetKind().Name());
}

void ForEachReference(const ValueType& type, void* value, const std::function<void(Ref<Referable>&)>& action)
{
    switch (type.shape) {
    case ValueType::Shape::Plain:
    case ValueType::Shape::Asset:
        break;
    case ValueType::Shape::Reference:
        action(*static_cast<Ref<Referable>*>(value));
        break;
    case ValueType::Shape::List:
        if (type.holdsReferences)
            for (size_t i = 0; i < type.count(value); ++i)
                ForEachReference(*type.item, type.at(value, i), action);
        break;
    case ValueType::Shape::Record:
        for (const Field& field : *type.fields)
            ForEachReference(*field.type, field.In(value), action);
        break;
    case ValueType::Shape::Event:
        for (AuthoredListener& listener : static_cast<EventBase*>(value)->authored) {
            action(listener.target);
            if (auto* argument = std::get_if<Ref<Referable>>(&listener.argument))
                action(*argument);
        }
        break;
    }
}
