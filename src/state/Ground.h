// What one stands on: the first solid thing right below a point. Walkers are never ground.
#pragma once

#include "engine/core/Math.h"

#include <optional>

class Collider;
class SceneObject;

namespace Ground {

enum class Of {
    Land,           // what can't move at all
    LandForCars,    // but no bush, which gives way to them
    WhatStandsStill // also what is only held in place, such as parked cars
};

bool Carries(const Collider& collider, Of kind = Of::Land);

// A thing that is to be put down isn't its own ground.
std::optional<Vec3> Below(const Vec3& point, float depth, Of kind = Of::Land,
                          const SceneObject* except = nullptr);

}
