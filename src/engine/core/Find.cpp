#include "engine/core/Find.h"

#include "engine/core/Names.h"
#include "engine/core/Scene.h"
#include "engine/core/SceneObject.h"

static SceneObject* FirstTagged(SceneObject* object, std::string_view tag)
{
    if (!object->IsActive())
        return nullptr;
    if (object->HasTag(tag))
        return object;
    SceneObject* found = nullptr;
    for (size_t i = 0; i < object->ChildCount() && !found; ++i)
        found = FirstTagged(object->Child(i), tag);
    return found;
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
    SceneObject* first = nullptr;
    for (const Scene* scene : Scene::All())
        for (SceneObject* root : scene->Roots())
            if (!first)
                first = FirstTagged(root, tag);
    return FoundByName(first, tag);
}
