// The names of scene objects, each kept once, with the objects that bear it in the scenes: comparing names is
// comparing addresses, and finding an object by name needs no walk through the tree.
#pragma once

#include <string>
#include <string_view>

class SceneObject;

struct NameEntry {
    std::string text;
    SceneObject* first = nullptr; // of the objects in scenes, hidden ones too
};

class Names {
public:
    static NameEntry* Intern(std::string_view text);
    static NameEntry* Find(std::string_view text); // none when nothing ever had that name
    static SceneObject* Next(const SceneObject* object);
};
