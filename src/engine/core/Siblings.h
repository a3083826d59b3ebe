// The objects of one level of the tree, from top to bottom. Who leaves makes a gap, and the gaps close when
// the level is next read: emptying a level one by one takes no longer than its length.
#pragma once

#include <cstddef>
#include <vector>

class SceneObject;

class Siblings {
public:
    const std::vector<SceneObject*>& Read() const
    {
        if (hasGaps)
            CloseGaps();
        return objects;
    }
    auto begin() const { return Read().begin(); }
    auto end() const { return Read().end(); }
    size_t size() const { return Read().size(); }
    SceneObject* operator[](size_t index) const { return Read()[index]; }

    void Reserve(size_t count) { objects.reserve(count); }
    void Append(SceneObject& object);
    void Remove(SceneObject& object);
    void Move(SceneObject& object, int index); // held to the range

private:
    void CloseGaps() const;
    void Number(size_t from) const;

    mutable std::vector<SceneObject*> objects;
    mutable bool hasGaps = false;
};
