#include "engine/content/ObjectPath.h"

#include "base/NumberText.h"
#include "engine/content/KindNames.h"
#include "engine/content/Problems.h"
#include "engine/core/Kind.h"
#include "engine/core/SceneObject.h"

namespace {

// Takes the "[1]" off "Row[1]".
int TakeIndex(std::string_view& text)
{
    const size_t bracket = text.rfind('[');
    if (bracket == text.npos || !text.ends_with(']'))
        return 0;
    const auto index = TextToInt32(text.substr(bracket + 1, text.size() - bracket - 2));
    if (!index || *index < 0)
        Refuse("{} has no whole number in its brackets", text);
    text = text.substr(0, bracket);
    return *index;
}

std::string_view TakeStep(std::string_view& steps)
{
    const std::string_view step = steps.substr(0, steps.find('/'));
    steps.remove_prefix(std::min(steps.size(), step.size() + 1));
    return step;
}

SceneObject& ChildOf(const SceneObject& parent, std::string_view step)
{
    std::string_view name = step;
    int left = TakeIndex(name);
    for (size_t i = 0; i < parent.ChildCount(); ++i)
        if (parent.Child(i)->Name() == name && left-- == 0)
            return *parent.Child(i);
    Refuse("there is no {} below {}", step, parent.Name().empty() ? "the scene" : parent.Name());
}

}

ObjectPath::ObjectPath(std::string_view text)
{
    const size_t colon = text.rfind(':');
    steps = text.substr(0, colon);
    if (colon != text.npos) {
        kind = text.substr(colon + 1);
        kindIndex = TakeIndex(kind);
    }
}

Referable& ObjectPath::PartOf(SceneObject& object, const Kind* wanted) const
{
    const Kind* named = kind.empty() ? wanted : &KindNamed(kind);
    if (named && wanted && !named->IsA(*wanted))
        Refuse("a {} is expected, not a {}", wanted->Name(), named->Name());
    if (!named || named == kindOf<SceneObject>)
        return object;
    int left = kindIndex;
    for (Component* component : object.AllComponents())
        if (component->GetKind().IsA(*named) && left-- == 0)
            return *component;
    Refuse("{} has no {}{}", object.Name(), named->Name(),
           kindIndex ? fmt::format(" number {}", kindIndex) : "");
}

SceneObject& ObjectFinder::Find(SceneObject& from, std::string_view steps)
{
    SceneObject* object = &from;
    if (steps.starts_with("//")) {
        steps.remove_prefix(2);
        object = &FindAnywhere(TakeStep(steps));
    } else if (steps.starts_with('/')) {
        steps.remove_prefix(1);
        object = top;
    }
    while (!steps.empty()) {
        const std::string_view step = TakeStep(steps);
        if (step == "..") {
            if (object == top)
                Refuse("the path leads out of the file");
            object = object->Parent();
        } else if (step != ".")
            object = &ChildOf(*object, step);
    }
    return *object;
}

SceneObject& ObjectFinder::FindAnywhere(std::string_view name)
{
    if (byName.empty()) {
        const auto add = [this](const auto& self, SceneObject& object) -> void {
            byName.emplace(object.Name(), &object);
            for (size_t i = 0; i < object.ChildCount(); ++i)
                self(self, *object.Child(i));
        };
        add(add, *top);
    }
    const auto [first, last] = byName.equal_range(name);
    if (first == last)
        Refuse("there is no {} in this file", name);
    if (std::next(first) != last)
        Refuse("there is more than one {} in this file", name);
    return *first->second;
}
