// How good a car is among those that one can have, from 0 to 1: for bars.
#pragma once

class SceneObject;

struct Kelt_VehicleStats {
    float normalizedEngine = 0, normalizedAcceleration = 0, normalizedSpeed = 0;

    explicit Kelt_VehicleStats(const SceneObject& car);
};
