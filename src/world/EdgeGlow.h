// Light along the edges of a thing and of all that belongs to it, so that it is noticed.
#pragma once

#include "engine/core/Math.h"
#include "engine/core/Ref.h"

#include <vector>

class Drawable;
class SceneObject;

struct EdgeGlow {
    std::vector<Ref<Drawable>> parts; // found when it first glows

    void Set(const SceneObject& object, const Color& color);
    void End() const { Show({0, 0, 0, 1}); }
    void Show(const Color& color) const;
};
