#include "engine/nav/WayOnFoot.h"

#include "engine/core/Clock.h"
#include "engine/nav/NavObstacle.h"
#include "engine/nav/Navigation.h"
#include "engine/physics/Physics.h"

#include <algorithm>

// The ground ends a little before each thing, and he would be led round what he can touch.
static bool IsJustBefore(const Vec3& from, const Vec3& to)
{
    constexpr float Near = 6, Arm = 1, Knee = 0.7f, Body = 0.25f; // metres
    const Vec3 way(to.x - from.x, 0, to.z - from.z);
    const float length = glm::length(way);
    RayHit hit;
    return length < Near && (length <= Arm || !Physics::SphereCast(from + Knee * Space::Up, Body,
                                                                   way / length, length - Arm, hit));
}

const std::optional<Vec3>& WayOnFoot::FirstTurn(const Vec3& from, const Vec3& to, const SceneObject* thing)
{
    constexpr double Pause = 0.25; // s
    constexpr float CarReach = 4;  // metres: it cuts the ground itself, and turns there only lead round it
    if (Clock::UnscaledTime() < nextLook)
        return turn;
    nextLook = Clock::UnscaledTime() + Pause;
    turn = IsJustBefore(from, to) ? std::nullopt : Navigation::FirstTurn(from, to);
    const NavObstacle* car = turn && thing ? thing->Get<NavObstacle>() : nullptr;
    // Its middle may be nearer to the ground on its other side, but this side does as well.
    if (car && (std::min(glm::distance(*turn, to), glm::distance(from, to)) <= CarReach ||
                !Navigation::FirstTurn(from, car->Before(from))))
        turn.reset();
    return turn;
}
