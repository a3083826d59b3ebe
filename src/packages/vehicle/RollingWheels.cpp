#include "packages/vehicle/RollingWheels.h"

#include "engine/core/SceneObject.h"

#include <algorithm>
#include <cmath>

RollingWheels::RollingWheels(const SceneObject& car, float newRadius)
{
    for (const char* name : {"WheelFL", "WheelFR", "WheelRL", "WheelRR"})
        if (SceneObject* place = car.FindBelow(name)) {
            SceneObject* drawn = place->FindChild("wheel");
            Add(drawn ? *drawn : *place, name[5] == 'F', newRadius);
        }
}

void RollingWheels::Add(SceneObject& wheel, bool isInFront, float newRadius)
{
    wheels.push_back({&wheel, wheel.LocalRotation(), isInFront});
    radius = newRadius;
}

void RollingWheels::Turn(float metres, float steering)
{
    rolled = std::fmod(rolled + glm::degrees(metres / radius), 360.0f);
    for (const Wheel& wheel : wheels)
        if (wheel.model)
            wheel.model->SetLocalRotation(Space::Yaw(wheel.isInFront ? steering : 0) *
                                          Space::FromEuler({rolled, 0, 0}) * wheel.turned);
}

void RollingWheels::Follow(const SceneObject& car)
{
    constexpr float Wheelbase = 3, Widest = 35, Sluggish = 0.2f, Least = 0.002f;
    const Pose now{car.Position(), car.Rotation()};
    const Pose before = std::exchange(last, now).value_or(now);
    const float metres = glm::dot(now.position - before.position, car.Forward());
    if (std::abs(metres) > Least) {
        const float turned =
            Space::DeltaAngle(Space::ToEuler(before.rotation).y, Space::ToEuler(now.rotation).y);
        const float wanted = glm::degrees(std::atan(glm::radians(turned) * Wheelbase / metres));
        steered += (std::clamp(wanted, -Widest, Widest) - steered) * Sluggish;
    }
    Turn(metres, steered);
}
