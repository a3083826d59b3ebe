#include "engine/core/Find.h"

#include "engine/core/Names.h"
#include "engine/core/Scene.h"
#include "engine/core/SceneObject.h"

namespace {

void CollectTagged(SceneObject* object, std::string_view tag, bool onlyFirst,
                   std::vector<SceneObject*>& found)
{
    if (!object->IsActive() || (onlyFirst && !found.empty()))
        return;
    if (object->HasTag(tag))
        found.push_back(object);
    for (size_t i = 0; i < object->ChildCount(); ++i)
        CollectTagged(object->Child(i), tag, onlyFirst, found);
}

std::vector<SceneObject*> Tagged(std::string_view tag, bool onlyFirst)
{
    std::vector<SceneObject*> found;
    for (const Scene* scene : Scene::All())
        for (SceneObject* root : scene->Roots())
            CollectTagged(root, tag, onlyFirst, found);
    return found;
}

}

Found<SceneObject> Find::Object(std::string_view name, bool hiddenToo)
{
    SceneObject* first = nullptr;
    if (const NameEntry* entry = Names::Find(name))
        for (SceneObject* object = entry->first; object; object = Names::Next(object))
            if ((hiddenToo || object->IsActive()) && (!first || object->StandsBefore(*first)))
                first = object;
    return FoundByName(first, name);
}

Found<SceneObject> Find::Tagged(std::string_view tag)
{
    const auto found = ::Tagged(tag, true);
    SceneObject* first = found.empty() ? nullptr : found.front();
    return FoundByName(first, tag);
}

std::vector<SceneObject*> Find::AllTagged(std::string_view tag)
{
    return ::Tagged(tag, false);
}
