#include "ui/panels/SceneBindings.h"

#include "engine/content/KindNames.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/core/Names.h"
#include "ui/panels/PanelHandle.h"
#include "ui/panels/PanelLoader.h"

RECORD(SceneBindings::FieldBinding)
{
    FIELD(componentPath);
    FIELD(componentType);
    FIELD(componentIndex);
    FIELD(fieldName);
    FIELD(targetType);
    FIELD(targetName);
}
RECORD(SceneBindings::EventBinding)
{
    FIELD(componentPath);
    FIELD(componentType);
    FIELD(componentIndex);
    FIELD(eventField);
    FIELD(targetType);
    FIELD(targetName);
    FIELD(methodName);
    FIELD(mode);
    FIELD(boolArg);
    FIELD(intArg);
    FIELD(floatArg);
    FIELD(stringArg);
    FIELD(objectArgType);
    FIELD(objectArgName);
}
KIND(SceneBindings, Component)
{
    FIELD(events);
    FIELD(fields);
}

template <class... Parts>
void SceneBindings::Warn(const char* format, const Parts&... parts) const
{
    Log::Warning("SceneBindings({}): {}", Object().Name(), fmt::format(fmt::runtime(format), parts...));
}

void SceneBindings::Apply()
{
    for (const FieldBinding& binding : fields)
        Fill(binding);
    for (const EventBinding& binding : events)
        Attach(binding);
}

void SceneBindings::Fill(const FieldBinding& binding)
{
    Component* component =
        FindComponent(binding.componentPath, binding.componentType, binding.componentIndex);
    if (!component)
        return Warn("component {} at '{}' not found.", binding.componentType, binding.componentPath);
    const Field* field = component->GetKind().FindField(binding.fieldName);
    if (!field)
        return Warn("no field {} on {}", binding.fieldName, component->GetKind().Name());

    if (field->type == &ValueTypeOf<PanelHandle>::Get()) {
        ValueFromText(*static_cast<PanelHandle*>(field->In(component)), binding.targetName);
        return;
    }
    Referable* target = FindTarget(binding.targetType, binding.targetName);
    if (!target)
        return Warn("field {}.{} -> {} not resolved.", binding.componentType, binding.fieldName,
                    binding.targetName);
    const bool isHeld = field->type->shape == ValueType::Shape::Reference && *field->type->target &&
                        target->GetKind().IsA(**field->type->target);
    if (!isHeld)
        return Warn("field {} on {} cannot hold {}", binding.fieldName, component->GetKind().Name(),
                    target->GetKind().Name());
    *static_cast<Ref<Referable>*>(field->In(component)) = target;
}

void SceneBindings::Attach(const EventBinding& binding)
{
    Component* component =
        FindComponent(binding.componentPath, binding.componentType, binding.componentIndex);
    Referable* target = FindTarget(binding.targetType, binding.targetName);
    if (!component || !target)
        return Warn("event {}.{} -> {}.{} not resolved.", binding.componentType, binding.eventField,
                    binding.targetName, binding.methodName);
    const Field* field = component->GetKind().FindField(binding.eventField);
    if (!field || field->type->shape != ValueType::Shape::Event)
        return Warn("{} has no UI event {}.", component->GetKind().Name(), binding.eventField);
    Listen(*static_cast<EventBase*>(field->In(component)), binding, *target);
}

void SceneBindings::Listen(EventBase& event, const EventBinding& binding, Referable& target)
{
    if (event.ArgumentKinds().size() > 4)
        return Warn("events with {} arguments are not supported ({}).", event.ArgumentKinds().size(),
                    binding.eventField);
    AuthoredListener listener{&target, binding.methodName, ArgumentMode(binding.mode), {}};
    switch (listener.mode) {
    case ArgumentMode::Object:
        listener.argument = Ref<Referable>(FindTarget(binding.objectArgType, binding.objectArgName));
        break;
    case ArgumentMode::Int:
        listener.argument = binding.intArg;
        break;
    case ArgumentMode::Float:
        listener.argument = binding.floatArg;
        break;
    case ArgumentMode::Text:
        listener.argument = binding.stringArg;
        break;
    case ArgumentMode::Bool:
        listener.argument = binding.boolArg;
        break;
    case ArgumentMode::EventValues:
    case ArgumentMode::None:
        break;
    }

    const ArgumentKind fixedKind = KindOfArgument(listener.argument);
    std::span<const ArgumentKind> parameters;
    if (listener.mode == ArgumentMode::EventValues)
        parameters = event.ArgumentKinds();
    else if (listener.mode != ArgumentMode::None)
        parameters = {&fixedKind, 1};
    if (target.GetKind().FindOperation(binding.methodName, parameters)) {
        event.authored.push_back(std::move(listener)); // readable by name, like those of the template itself
        return;
    }
    static constexpr const char* names[] = {"bool", "int", "float", "text", "object"};
    std::string kinds;
    for (const ArgumentKind kind : parameters)
        kinds += (kinds.empty() ? "" : ",") + std::string(names[size_t(kind)]);
    Warn("{}.{}({}) not found.", target.GetKind().Name(), binding.methodName, kinds);
}

Component* SceneBindings::FindComponent(const std::string& path, const std::string& type, int32_t index) const
{
    const SceneObject* place = path.empty() ? &Object() : Object().FindPath(path);
    const Kind* kind = FindKindNamed(type);
    if (place && kind)
        for (Component* component : place->AllComponents())
            if (component->GetKind().IsA(*kind) && index-- == 0)
                return component;
    return nullptr;
}

Referable* SceneBindings::FindTarget(const std::string& type, const std::string& name) const
{
    const Kind* kind = FindKindNamed(type);
    if (!kind)
        return nullptr;
    PanelId panel;
    SceneObject* named = PanelIds::TryFromPrefabName(name, panel) && PanelLoader::IsManaged(panel)
                             ? PanelLoader::Load(panel)
                             : FindObject(name);
    if (kind == kindOf<SceneObject>)
        return named;
    if (named)
        if (Component* component = named->GetComponent(*kind))
            return component;

    std::vector<Component*> all;
    Components::FindAll(*kind, true, all);
    if (all.size() == 1)
        return all.front();
    for (Component* component : all)
        if (component->Object().Name() == name)
            return component;
    return nullptr;
}

// The first in the scenes, hidden ones too, but nothing of the bindings' own object.
SceneObject* SceneBindings::FindObject(const std::string& name) const
{
    const NameEntry* entry = Names::Find(name);
    SceneObject* first = nullptr;
    for (SceneObject* object = entry ? entry->first : nullptr; object; object = Names::Next(object))
        if (!object->IsBelow(Object()) && (!first || object->StandsBefore(*first)))
            first = object;
    return first;
}
