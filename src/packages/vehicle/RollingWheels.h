// The wheels of a car that code moves: they roll as far as it goes, and the front ones look to where it
// turns.
#pragma once

#include "engine/core/Math.h"
#include "engine/core/Ref.h"

#include <optional>
#include <vector>

class SceneObject;

struct RollingWheels {
    RollingWheels() = default;
    explicit RollingWheels(const SceneObject& car, float newRadius = 0.32f); // by the names that all cars use

    void Add(SceneObject& wheel, bool isInFront, float newRadius);
    void Turn(float metres, float steering); // degrees
    void Follow(const SceneObject& car);     // by where it was the last time

    struct Wheel {
        Ref<SceneObject> model;
        Quat turned;
        bool isInFront;
    };
    std::vector<Wheel> wheels;
    float radius = 0.32f;
    float rolled = 0;  // degrees
    float steered = 0; // by as much, too
    std::optional<Pose> last;
};
