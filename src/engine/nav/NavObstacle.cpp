#include "engine/nav/NavObstacle.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/nav/Navigation.h"

#include <algorithm>
#include <cmath>

KIND(NavObstacle, Component)
{
    FIELD(center);
    FIELD(size);
    FIELD(moveThreshold);
    FIELD(secondsToRest);
}

void NavObstacle::OnEnabled()
{
    Carve();
}

void NavObstacle::OnDisabled()
{
    Navigation::RemoveObstacle(std::exchange(obstacle, 0));
}

void NavObstacle::Refresh()
{
    if (IsActiveAndEnabled())
        Carve();
}

Vec3 NavObstacle::Before(const Vec3& from) const
{
    constexpr float Room = 1; // metres, for himself
    const Vec3 way = Object().PointToLocal(from) - center, reach = size * 0.5f + Room;
    const float part =
        std::min(reach.x / std::max(std::abs(way.x), reach.x), reach.z / std::max(std::abs(way.z), reach.z));
    return glm::mix(Object().PointToWorld(center), from, part);
}

void NavObstacle::Carve()
{
    Navigation::RemoveObstacle(std::exchange(obstacle, 0));
    const SceneObject& object = Object();
    carvedAt = lastPosition = object.Position();
    carvedYaw = Space::YawTowards(object.Forward());
    restingFor = 0;
    obstacle = Navigation::AddObstacle(object.PointToWorld(center), size * glm::abs(object.Scale()) * 0.5f,
                                       carvedYaw);
}

void NavObstacle::OnFrame()
{
    const Vec3 position = Object().Position();
    const bool isAway = glm::distance(position, carvedAt) > moveThreshold ||
                        std::abs(Space::DeltaAngle(carvedYaw, Space::YawTowards(Object().Forward()))) > 5;
    if (!isAway && obstacle)
        return;
    if (isAway && obstacle)
        Navigation::RemoveObstacle(std::exchange(obstacle, 0));
    restingFor = glm::distance(position, lastPosition) < 0.01f ? restingFor + Clock::GameFrame() : 0;
    lastPosition = position;
    if (restingFor >= secondsToRest && Navigation::IsOpen())
        Carve();
}
