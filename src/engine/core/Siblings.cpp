#include "engine/core/Siblings.h"

#include "engine/core/SceneObject.h"

#include <algorithm>

void Siblings::Append(SceneObject& object)
{
    object.siblingIndex = int(objects.size());
    objects.push_back(&object);
}

void Siblings::Remove(SceneObject& object)
{
    if (objects.back() == &object)
        objects.pop_back();
    else {
        objects[size_t(object.siblingIndex)] = nullptr;
        hasGaps = true;
    }
    object.siblingIndex = 0;
}

void Siblings::Move(SceneObject& object, int index)
{
    Read();
    index = std::clamp(index, 0, int(objects.size()) - 1);
    const auto from = objects.begin() + object.siblingIndex, to = objects.begin() + index;
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
    Number(0);
}

void Siblings::CloseGaps() const
{
    const auto firstGap = std::ranges::find(objects, nullptr);
    const size_t from = size_t(firstGap - objects.begin());
    objects.erase(std::remove(firstGap, objects.end(), nullptr), objects.end());
    hasGaps = false;
    Number(from);
}

void Siblings::Number(size_t from) const
{
    for (size_t i = from; i < objects.size(); ++i)
        objects[i]->siblingIndex = int(i);
}
