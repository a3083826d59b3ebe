// Templates and scenes as assets. A template, an asset of type SceneObject, is a tree that stands in no
// scene: nothing in it ever runs, and whoever wants one of it calls Instantiate.
#pragma once

#include "engine/core/Ref.h"

#include <string_view>

class Kind;
class SceneObject;

// What a scene file describes; its objects stand below the holder until the scene takes them.
struct SceneContent {
    SceneObject* holder;

    explicit SceneContent(SceneObject* holderOfObjects) : holder(holderOfObjects) {}
    SceneContent(const SceneContent&) = delete;
    SceneContent& operator=(const SceneContent&) = delete;
    ~SceneContent();
};

// The template that a reference such as "@market/row" leads to, or the component of it that is wanted. It
// stays loaded from then on.
Ref<Referable> FindInTemplate(std::string_view path, const Kind* wanted);
