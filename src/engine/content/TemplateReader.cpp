/*
 * Builds a tree of template objects from XML in two passes. MakeObject and ReadObject go down the
 * elements, create or copy objects, set attributes and add components, and note each component
 * with its element in fillings. Finish then sets top and fills the fields, and only there do
 * FindReference and FindCallee look up paths. Everything grows below holder, which the destructor
 * destroys unless ReadScene has given it away. Readers can nest, because copying or referring to a
 * template may finish another asset, and they are chained through innermost and outer.
 */
#include "engine/content/TemplateReader.h"

#include "engine/content/AssetStore.h"
#include "engine/content/Catalogue.h"
#include "engine/content/KindNames.h"
#include "engine/content/Problems.h"
#include "engine/content/Template.h"
#include "engine/core/SceneObject.h"

namespace {

// Far beyond what anyone writes, but low enough for every walk through the tree.
constexpr int MaxObjects = 200'000;
constexpr int MaxDepth = 200;

// Head of the chain of readers at work. It is one variable for all threads, so readers must not
// overlap on several of them, and they must end in the reverse order of their beginning.
TemplateReader* innermost = nullptr;

struct TreeSize {
    int objects = 1;
    int depth = 1;
};

// Counts the object itself: one without children gives 1 and 1. With two children, one of which
// has a child of its own, it gives 4 objects and depth 3, as siblings add up while depth follows
// the longest branch.
TreeSize Measure(const SceneObject& object)
{
    TreeSize size;
    for (size_t i = 0; i < object.ChildCount(); ++i) {
        const TreeSize below = Measure(*object.Child(i));
        size.objects += below.objects;
        size.depth = std::max(size.depth, below.depth + 1);
    }
    return size;
}

template <class T>
T ValueOf(std::string_view text)
{
    T value{};
    if (!ValueFromText(value, text))
        Refuse("\"{}\" isn't what is expected: {}", text, ExpectedText<T>());
    return value;
}

// Keeps change and remove away from the object they stand in: a remove would otherwise destroy the
// object whose elements are still being read.
SceneObject& FindBelow(SceneObject& object, std::string_view steps)
{
    SceneObject& found = ObjectFinder(object).Find(object, steps);
    if (&found == &object)
        Refuse("the path leads to {} itself", object.Name());
    return found;
}

std::string Signature(std::string_view operation, std::span<const ArgumentKind> arguments)
{
    // Indexed by the value of ArgumentKind, so the order here must be that of the enumerators.
    static constexpr std::array<std::string_view, 5> Names{"bool", "int", "float", "text", "object"};
    std::string text = std::string(operation) + "(";
    for (const ArgumentKind kind : arguments)
        text += std::string(text.ends_with('(') ? "" : ", ") + std::string(Names[size_t(kind)]);
    return text + ")";
}

// The operations of that name, whatever they take.
std::string Alternatives(const SceneObject& object, std::string_view operation)
{
    // Every entry begins with a semicolon because FindCallee appends the text to its refusal. With
    // nothing found it stays empty and the message simply ends.
    std::string found;
    for (const Component* component : object.AllComponents())
        for (const Kind* kind = &component->GetKind(); kind; kind = kind->Base())
            for (const Operation& each : kind->Operations())
                if (each.name == operation)
                    found +=
                        fmt::format("; {} has {}", kind->ShortName(), Signature(operation, each.parameters));
    return found;
}

}

// outer is the last member to be set, so innermost changes only after the holder has been created.
// If that throws, the chain is untouched.
TemplateReader::TemplateReader(const XmlFile& xmlFile)
    : FieldReader(xmlFile), holder(SceneObject::CreateTemplate("")), outer(std::exchange(innermost, this))
{
}

TemplateReader::~TemplateReader()
{
    innermost = outer;
    // Null after ReadScene has handed it over. After a fault this takes along all that was built
    // so far.
    if (holder)
        holder->Destroy();
}

// Null has two meanings: no reader is at work on the file, or one is but still makes objects and
// has no top yet.
SceneObject* TemplateReader::TopOfUnfinished(const std::string& fileName)
{
    for (const TemplateReader* reader = innermost; reader; reader = reader->outer)
        if (reader->file.Name() == fileName)
            return reader->top;
    return nullptr;
}

SceneObject* TemplateReader::ReadTemplate()
{
    Try(file.Top(), {}, [this] {
        if (std::string_view(file.Top().name()) != "object")
            Refuse("a template begins with <object>");
        MakeObject(*holder, file.Top());
    });
    SceneObject* made = Finish(holder->Child(0));
    // The result must leave the holder before the destructor destroys that. Keeping the local pose
    // leaves position, rotation and scale as the file gave them.
    made->SetParent(nullptr, KeepPose::Local);
    return made;
}

SceneObject* TemplateReader::ReadScene()
{
    // The other scene is copied before any child element is read, so that change and remove find
    // its objects.
    Try(file.Top(), {}, [this] {
        if (std::string_view(file.Top().name()) != "scene")
            Refuse("a scene begins with <scene>");
        for (const pugi::xml_attribute attribute : file.Top().attributes())
            if (std::string_view(attribute.name()) == "template")
                CopyScene(attribute.value());
            else
                Refuse("a scene has a template and nothing else");
    });
    for (const pugi::xml_node element : file.Top().children())
        Try(element, {}, [this, element] {
            // Text between the elements has an empty name and so ends in the refusal below.
            const std::string_view name = element.name();
            if (name == "object")
                MakeObject(*holder, element);
            else if (name == "change")
                ReadObject(FindBelow(*holder, element.attribute("path").value()), element, "path");
            else if (name == "remove")
                Remove(*holder, element.attribute("path").value());
            else
                Refuse(
                    "only an <object> can stand here, and a <change> or <remove> of what another scene has");
        });
    // With the holder as top, finder can lead from one outermost object to another.
    Finish(holder);
    // The null left behind keeps the destructor from destroying what the caller now owns.
    return std::exchange(holder, nullptr);
}

SceneObject* TemplateReader::Finish(SceneObject* finished)
{
    // Set before any field is filled, as TopOfUnfinished hands it out from here on. If a field of
    // A names B and a field of B names A, B's reader runs inside A's, finds A further out in the
    // chain and gets this top.
    top = finished;
    if (top)
        finder.emplace(*top);
    // A remove further down in the file may have destroyed the component since it was noted. Its
    // element is then skipped.
    for (const Filling& filling : fillings)
        if (Component* component = filling.component.Get()) {
            // Paths in the fields are followed from this object, so it has to change with each
            // component.
            current = &component->Object();
            ReadFields({&component->GetKind(), nullptr}, component, filling.element);
        }
    RequireSuccess();
    return top;
}

// --- objects -----------------------------------------------------------------------------------------------

void TemplateReader::MakeObject(SceneObject& parent, pugi::xml_node element)
{
    SceneObject* object = nullptr;
    if (const pugi::xml_attribute path = element.attribute("template"))
        object = CopyTemplate(parent, path.value());
    else {
        // Asked before anything is created, so a refused object leaves nothing in the tree.
        RequireRoom(parent, 1, 1);
        if (!element.attribute("name"))
            Refuse("an object needs a name");
        object = SceneObject::CreateTemplate("", &parent);
        // Only a starting value: a layer attribute, read below, replaces it. A copied template
        // doesn't take over the parent's layer here.
        object->SetLayer(parent.Layer());
    }
    // Null when the template couldn't be loaded; what the element says about it is then skipped.
    // "template" is named as already read because ReadAttribute would refuse it.
    if (object)
        ReadObject(*object, element, "template");
}

SceneObject* TemplateReader::CopyTemplate(SceneObject& parent, std::string_view path)
{
    const auto original =
        std::static_pointer_cast<SceneObject>(FindOriginal(*assetTypeOf<SceneObject>, path));
    return original ? Copy(parent, *original) : nullptr;
}

// What stands at the top there also stands at the top here.
void TemplateReader::CopyScene(std::string_view path)
{
    const auto original =
        std::static_pointer_cast<SceneContent>(FindOriginal(*assetTypeOf<SceneContent>, path));
    if (!original)
        return;
    // The copy includes the other scene's holder, which comes to stand below ours. With A and B in
    // it, they first lie one level too deep, then move up beside our own objects, and the emptied
    // copy goes. That extra holder counts too: a scene of 10 objects takes 11 from the room.
    SceneObject* copy = Copy(*holder, *original->holder);
    copy->ForEachChild([this](SceneObject& object) { object.SetParent(holder, KeepPose::Local); });
    copy->Destroy();
}

AssetType::Data TemplateReader::FindOriginal(const AssetType& type, std::string_view path)
{
    const AssetStore::Entry asset = AssetStore::Find(type, path);
    if (!asset)
        Refuse("there is no {} \"{}\"", type.name, path);
    // Stricter than FindInTemplate: a reference may lead to an unfinished tree, but a copy of one
    // would lack whatever is filled in later. If A contains a copy of B and B one of A, the inner
    // request for A ends here.
    if (asset->state == StoredAsset::State::Finishing)
        Refuse("{} is made from itself", path);
    AssetType::Data original = AssetStore::Finish(*asset);
    if (!original)
        FailWith(asset->failure);
    // Can be null after a failure, so both callers check it before they copy.
    return original;
}

SceneObject* TemplateReader::Copy(SceneObject& parent, const SceneObject& original)
{
    // Measured before copying, because small files can multiply. If each template holds two copies
    // of the one before it, starting from a single object, the 17th would have 262143 objects; its
    // second copy is refused before it is made.
    const TreeSize size = Measure(original);
    RequireRoom(parent, size.objects, size.depth);
    return original.Instantiate(&parent);
}

void TemplateReader::RequireRoom(const SceneObject& parent, int objects, int depth)
{
    // Adds the levels above the new objects. The holder is one of them, so 199 objects below each
    // other fit into a limit of 200.
    for (const SceneObject* above = &parent; above; above = above->Parent())
        ++depth;
    // Held at one above the limit, so that repeated requests after a refusal can't make the sum
    // overflow. The count never goes down: a remove gives no room back.
    objectCount = std::min(objectCount + objects, MaxObjects + 1);
    if (objectCount > MaxObjects)
        Refuse("more than {} objects are too many", MaxObjects);
    if (depth > MaxDepth)
        Refuse("more than {} objects below each other are too many", MaxDepth);
}

// Reads one object or change element and calls itself, directly or through MakeObject, for those
// inside. attributeReadBefore is the one the caller has already used, "template" or "path".
void TemplateReader::ReadObject(SceneObject& object, pugi::xml_node element,
                                std::string_view attributeReadBefore)
{
    for (const pugi::xml_attribute attribute : element.attributes())
        if (attribute.name() != attributeReadBefore)
            Try(element, attribute, [&] { ReadAttribute(object, attribute.name(), attribute.value()); });
    // Order in the file matters: change and remove find what a template brought and what earlier
    // elements made, but nothing that follows.
    for (const pugi::xml_node child : element.children())
        Try(child, {}, [&] {
            const std::string_view name = child.name();
            if (name == "object")
                MakeObject(object, child);
            else if (name == "change")
                ReadObject(FindBelow(object, child.attribute("path").value()), child, "path");
            else if (name == "remove")
                Remove(object, child.attribute("path").value());
            else
                ReadComponent(object, child);
        });
}

void TemplateReader::ReadAttribute(SceneObject& object, std::string_view name, std::string_view text)
{
    if (name == "name")
        object.SetName(text);
    else if (name == "tag")
        object.SetTag(text);
    else if (name == "layer")
        object.SetLayer(Catalogue::LayerNumber(text));
    else if (name == "active")
        object.SetActive(ValueOf<bool>(text));
    else if (name == "position")
        object.SetLocalPosition(ValueOf<Vec3>(text));
    else if (name == "rotation")
        object.SetLocalRotation(ValueOf<Quat>(text));
    else if (name == "scale")
        object.SetLocalScale(ValueOf<Vec3>(text));
    else
        Refuse("an object has name, template, tag, layer, active, position, rotation and scale");
}

void TemplateReader::ReadComponent(SceneObject& object, pugi::xml_node element)
{
    // Text inside an object arrives as a node too, but has no name to look up.
    if (element.type() != pugi::node_element)
        Refuse("an element is expected");
    const Kind& kind = KindNamed(element.name());
    if (kind.IsAbstract())
        Refuse("{} can't stand on an object by itself", kind.Name());

    // The second element of a kind changes the second such component, or adds one.
    int before = 0;
    // Counts only within the same parent element, so the numbering starts anew in every change.
    for (pugi::xml_node other = element; (other = other.previous_sibling(element.name()));)
        ++before;
    Component* component = nullptr;
    // before goes down only at components of exactly this kind; derived ones don't count. If the
    // object has one such component, the first element has before 0 and takes it. The second has
    // 1, passes that component and finds no other, so one is added. After a hit before is negative
    // and can't match again.
    for (Component* each : object.AllComponents())
        if (&each->GetKind() == &kind && before-- == 0)
            component = each;
    if (!component)
        component = object.AddComponent(kind);

    if (const pugi::xml_attribute enabled = element.attribute("enabled")) {
        Try(element, enabled, [&] { component->SetEnabled(ValueOf<bool>(enabled.value())); });
        // Taken off the element so that ReadFields, which gets the same element in Finish, doesn't
        // meet it as a field. This changes the document even though the file is const, as pugixml
        // nodes are only handles.
        element.remove_attribute(enabled);
    }
    // The fields have to wait, since their paths may lead to objects further down in the file.
    fillings.push_back({element, component});
}

void TemplateReader::Remove(SceneObject& object, std::string_view path)
{
    const ObjectPath what(path);
    // Without a component in the path an object goes, which can't be the one the element stands
    // in. With one, that object may be meant as well, so the search doesn't go through FindBelow.
    // The cast relies on PartOf being asked for a Component.
    if (what.kind.empty())
        FindBelow(object, what.steps).Destroy();
    else
        static_cast<Component&>(what.PartOf(ObjectFinder(object).Find(object, what.steps), kindOf<Component>))
            .Destroy();
}

// --- references --------------------------------------------------------------------------------------------

Ref<Referable> TemplateReader::FindReference(std::string_view path, const Kind* wanted)
{
    // "@market/row" leads to the template market/row. Other paths start from current and need
    // finder, both of which are set only in Finish.
    if (path.starts_with('@'))
        return FindInTemplate(path.substr(1), wanted);
    const ObjectPath target(path);
    return &target.PartOf(finder->Find(*current, target.steps), wanted);
}

AuthoredListener TemplateReader::ReadListener(const EventBase& event, pugi::xml_node element)
{
    AuthoredListener listener;
    std::string_view target = ".";
    for (const pugi::xml_attribute attribute : element.attributes()) {
        const std::string_view name = attribute.name(), text = attribute.value();
        // A mode other than None shows that an argument has been given, so int="3" together with
        // pass="values" is refused, in whichever order they stand.
        const auto pass = [&listener](ArgumentMode mode, Value argument) {
            if (listener.mode != ArgumentMode::None)
                Refuse("a listener hands over one argument, or passes the event's own values");
            listener.mode = mode;
            listener.argument = std::move(argument);
        };
        if (name == "target")
            target = text;
        else if (name == "call")
            listener.operation = text;
        else if (name == "enabled")
            listener.isOn = ValueOf<bool>(text);
        else if (name == "pass" && text == "values")
            pass(ArgumentMode::EventValues, {});
        else if (name == "bool")
            pass(ArgumentMode::Bool, ValueOf<bool>(text));
        else if (name == "int")
            pass(ArgumentMode::Int, ValueOf<int32_t>(text));
        else if (name == "float")
            pass(ArgumentMode::Float, ValueOf<float>(text));
        else if (name == "text")
            pass(ArgumentMode::Text, std::string(text));
        else if (name == "object")
            pass(ArgumentMode::Object, FindReference(text, nullptr));
        else
            Refuse("a listener has target, call, enabled, and one of bool, int, float, text, object or "
                   "pass=\"values\", not {}=\"{}\"",
                   name, text);
    }
    // Lives as long as the span that may point to it, and is left unused when there is no argument
    // or the event passes its own.
    std::array<ArgumentKind, 1> argument{KindOfArgument(listener.argument)};
    std::span<const ArgumentKind> arguments;
    if (listener.mode == ArgumentMode::EventValues)
        arguments = event.ArgumentKinds();
    else if (listener.mode != ArgumentMode::None)
        arguments = argument;
    // Looked up after the loop, as attributes may come in any order and the operation is chosen by
    // its arguments too. With call="Add" and int="3" it must be an Add that takes one int; without
    // an argument, one that takes nothing.
    listener.target = FindCallee(target, listener.operation, arguments);
    return listener;
}

// The only one there that has the operation, unless the path names it.
Ref<Referable> TemplateReader::FindCallee(std::string_view path, std::string_view operation,
                                          std::span<const ArgumentKind> arguments)
{
    const ObjectPath target(path);
    SceneObject& object = finder->Find(*current, target.steps);
    std::vector<Referable*> parts;
    // A path without a component makes the object itself a candidate along with all its
    // components.
    if (target.kind.empty()) {
        parts.assign(object.AllComponents().begin(), object.AllComponents().end());
        parts.push_back(&object);
    } else
        parts.push_back(&target.PartOf(object, nullptr));

    // Compares name and arguments, so a part that has the operation with other arguments drops out
    // too. Alternatives then lists such operations of the components.
    std::erase_if(parts, [operation, arguments](const Referable* part) {
        return !part->GetKind().FindOperation(operation, arguments);
    });
    if (parts.empty())
        Refuse("{} has no operation {}{}", object.Name(), Signature(operation, arguments),
               Alternatives(object, operation));
    // Can't happen when the path names a part, as there is just one candidate then. That is why
    // the message can append ":" and a kind to the path as it stands.
    if (parts.size() > 1)
        Refuse("{} of {} have an operation {}: name one, such as \"{}:{}\"", parts.size(), object.Name(),
               operation, path, parts.front()->GetKind().ShortName());
    return parts.front();
}
