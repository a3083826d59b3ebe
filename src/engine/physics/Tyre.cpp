#include "engine/physics/Tyre.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float BendingWay = 0.25f;     // metres that it rolls until it is bent as its slip wants
const Vec2 BentAtMost{0.1f, 0.14f};     // at which it holds best
constexpr float LeftWhenSliding = 0.8f; // of what it holds at best

// Of the best hold, divided by the part of the best bend: a curve that rises, bows and then falls slowly.
float HoldPerBend(float part)
{
    if (part < 1)
        return 2 - part;
    const float lost = std::min((part - 1) / 5, 1.0f) * (1 - LeftWhenSliding);
    return (1 - lost) / part;
}

}

float Tyre::Slide() const
{
    return glm::length(bent / BentAtMost);
}

// `slipping` is how fast the rubber would slip without a force, `giving` how much of that a newton takes
// away.
Tyre::Push Tyre::Solve(const Load& wheel, const Vec2& slipping, const Vec2& giving, float rolling,
                       float seconds) const
{
    // A tyre that stands or crawls can't stay bent further than it holds.
    const float furthest = 1 + glm::length(slipping) * 10;
    const float straightening = 1 + seconds * rolling / BendingWay;
    const Vec2 wanted = bent + slipping * (seconds / BendingWay);
    // From where it is now: beyond its best the same push would be held a second time, sliding.
    Push found{Vec2(0), bent};
    for (int round = 0; round < 6; ++round) {
        const float part = std::min(glm::length(found.bent / BentAtMost), furthest);
        const Vec2 stiffness = wheel.grip * (wheel.load * HoldPerBend(part)) / BentAtMost;
        found.bent = wanted / (straightening + stiffness * giving * (seconds / BendingWay));
        found.force = stiffness * found.bent;
    }
    if (const float part = glm::length(found.bent / BentAtMost); part > furthest)
        found.bent *= furthest / part;
    const Vec2 most = wheel.grip * wheel.load;
    if (const float part = glm::length(found.force / glm::max(most, Vec2(1e-3f))); part > 1)
        found.force /= part;
    return found;
}

Vec2 Tyre::Step(const Load& wheel, float& turningSpeed, float seconds)
{
    const float radius = wheel.radius;
    const float ahead = wheel.groundSpeed.x;
    const float carried = std::max(wheel.load / 9.81f, 1.0f); // kilograms
    const Vec2 giving(seconds / carried);
    const auto turnAt = [&](float surfaceSpeed, float givingAhead) {
        turningSpeed = surfaceSpeed / radius;
        const float rolling = std::max(std::abs(surfaceSpeed), std::abs(ahead));
        const Push found = Solve(wheel, Vec2(surfaceSpeed - ahead, -wheel.groundSpeed.y),
                                 Vec2(givingAhead, giving.y), rolling, seconds);
        bent = found.bent;
        return found.force;
    };
    const float mostSlip = wheel.mostSlip * std::max(std::abs(ahead), 3.0f);

    const float surfaceSpeed = turningSpeed * radius;
    const float direction = turningSpeed != 0 ? turningSpeed : ahead;
    const float torque = wheel.motorTorque - std::copysign(wheel.brakeTorque, direction);
    const float turning = seconds / wheel.inertia;
    const Vec2 slipping(surfaceSpeed + radius * torque * turning - ahead, -wheel.groundSpeed.y);
    const float rolling = std::max(std::abs(surfaceSpeed), std::abs(ahead));
    const Push free = Solve(wheel, slipping, giving + Vec2(radius * radius * turning, 0), rolling, seconds);
    const float turned = turningSpeed + (torque - free.force.x * radius) * turning;
    const float slip = turned * radius - ahead;
    if (wheel.brakeTorque > 0 && turned * direction <= 0) // it would stop
        return std::abs(ahead) > mostSlip ? turnAt(ahead - std::copysign(mostSlip, ahead), 0)
                                          : turnAt(0, giving.x);
    if (std::abs(slip) > mostSlip && slip * torque > 0)
        return turnAt(ahead + std::copysign(mostSlip, slip), 0);
    turningSpeed = turned;
    bent = free.bent;
    return free.force;
}
