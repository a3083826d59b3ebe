// Keeps the picture of the surroundings, which the race's cars mirror, above the player's car.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class Kelt_ReflectionProbe final : public Component {
    MEMBERS_BY_NAME

public:
    Vec3 followOffset{0, 2, 0};
    float updateInterval = 0.5f; // seconds

protected:
    void OnFrame() override;

private:
    float updateTimer = 0;
};
