// Tells bodies of the moment in which they run into something.
#pragma once

#include "engine/core/Math.h"
#include "engine/core/Ref.h"

#include <span>

class Body;
class SceneObject;

struct Collision {
    Ref<SceneObject> other; // with the body where there is one, else with the collider
    Ref<Body> otherBody;
    Vec3 relativeVelocity{0}; // of the other, just before they met
    std::span<const Vec3> points;
};

class Contacts {
public:
    static void Report(); // after each step
};
