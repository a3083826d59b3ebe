#include "player/WayOnFoot.h"

#include "engine/core/Clock.h"
#include "engine/nav/NavObstacle.h"
#include "engine/nav/Navigation.h"

const std::optional<Vec3>& WayOnFoot::FirstTurn(const Vec3& from, const Vec3& to, const SceneObject* thing)
{
    constexpr double Pause = 0.25;  // s
    constexpr float BesideCar = 10; // metres: it cuts the ground itself
    if (Clock::UnscaledTime() < nextLook)
        return turn;
    nextLook = Clock::UnscaledTime() + Pause;
    const bool isBesideCar = thing && thing->Get<NavObstacle>() && glm::distance(from, to) <= BesideCar;
    turn = isBesideCar ? std::nullopt : Navigation::FirstTurn(from, to);
    return turn;
}
