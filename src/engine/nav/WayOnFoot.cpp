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
    if (turn && thing && thing->Get<NavObstacle>() &&
        std::min(glm::distance(*turn, to), glm::distance(from, to)) <= CarReach)
        turn.reset();
    return turn;
}
