// Follows the driven car from behind: calmly, a little late, and never through a wall.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class CarController;

class DrivingCamera final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<DrivingCamera> Active; // the last that came alive, or whom code has chosen

    int32_t mode = 0; // 0: from behind the car
    float distance = 5.4f;
    float height = 1.25f; // over what it looks at

    void SetTarget(Ref<CarController> car); // none: whichever car the player drives

protected:
    void OnEnabled() override;
    void OnLateFrame() override;

private:
    void JumpBehind(const CarController& car);

    Ref<CarController> target, followed;
    float yaw = 0;
    float reach = 0; // how far back there is room
    float fieldOfView = 0;
};
