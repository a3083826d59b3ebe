// Keeps what is fast from getting into a wall, or through it, within one step.
//
// It stops where it meets the wall, as fast as it is, and the contacts of the next step do the rest. Cars
// that got deep into a wall were pushed out by the shortest way, and that often led down through the ground.
#pragma once

#include "engine/core/Math.h"

class Body;

class FastBodies {
public:
    // What the body can go of its way of this step.
    static Vec3 FreeWay(const Body& body, const Vec3& way);
};
