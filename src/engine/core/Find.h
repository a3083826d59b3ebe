// Searches over all loaded scenes. Only what stands on active objects is found, switched on or not, unless
// hidden things are asked for too; "first" means first when the scenes are read from top to bottom.
#pragma once

#include "engine/core/Components.h"
#include "engine/core/ValueType.h"

class SceneObject;

namespace Find {

template <class T>
Found<T> First(bool hiddenToo = false)
{
    return {static_cast<T*>(static_cast<void*>(Components::FindFirst(KindOf<T>(), hiddenToo))), {}};
}

template <class T>
std::vector<T*> All(bool hiddenToo = false)
{
    std::vector<Component*> found;
    Components::FindAll(KindOf<T>(), hiddenToo, found);
    std::vector<T*> typed;
    typed.reserve(found.size());
    for (Component* component : found)
        typed.push_back(static_cast<T*>(static_cast<void*>(component)));
    return typed;
}

Found<SceneObject> Object(std::string_view name, bool hiddenToo = false); // by its exact name
Found<SceneObject> Tagged(std::string_view tag);

}
