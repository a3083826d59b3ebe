#include "engine/nav/WayOnFoot.h"

#include "engine/core/Clock.h"
#include "engine/nav/NavObstacle.h"
#include "engine/nav/Navigation.h"

#include <algorithm>

const std::optional<Vec3>& WayOnFoot::FirstTurn(const Vec3& from, const Vec3& to, const SceneObject* thing)
{
    constexpr double Pause = 0.25; // s
    constexpr float CarReach = 4;  // metres: it cuts the ground itself, and turns there only lead round it
    if (Clock::UnscaledTime() < nextLook)
        return turn;
    nextLook = Clock::UnscaledTime() + Pause;
    turn = Navigation::FirstTurn(from, to);
    const NavObstacle* car = turn && thing ? thing->Get<NavObstacle>() : nullptr;
    // Its middle may be nearer to the ground on its other side, but this side does as well.
    if (car && (std::min(glm::distance(*turn, to), glm::distance(from, to)) <= CarReach ||
                !Navigation::FirstTurn(from, car->Before(from))))
        turn.reset();
    return turn;
}
