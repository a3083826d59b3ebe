// Paths from one object of a file to another, as templates write them:
//
//     Pole/Bulb     down from the object that holds the field
//     ../Board      up first; "." is the object itself
//     /Canvas/Hud   from the file's outermost element
//     //Money       the only object of that name in the file
//     Pole:Light    a component of it, where the field itself doesn't say which
//
// Among several of one name or kind, "Row[1]" and ":Light[1]" are the second.
#pragma once

#include "engine/core/Ref.h"

#include <string_view>
#include <unordered_map>

class SceneObject;

struct ObjectPath {
    std::string_view steps;
    std::string_view kind; // may be empty
    int kindIndex = 0;

    explicit ObjectPath(std::string_view text);

    // The component that the path names, or else the first one that is wanted; or the object itself.
    Referable& PartOf(SceneObject& object, const Kind* wanted) const;
};

// All functions throw with the reason when nothing stands there.
class ObjectFinder {
public:
    explicit ObjectFinder(SceneObject& topOfFile) : top(&topOfFile) {}
    SceneObject& Find(SceneObject& from, std::string_view steps);

private:
    SceneObject& FindAnywhere(std::string_view name);

    SceneObject* top;
    std::unordered_multimap<std::string_view, SceneObject*> byName; // made when first needed
};
