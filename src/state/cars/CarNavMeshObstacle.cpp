/*
 * Gives the car a navigation obstacle when the component starts and fits it then; Fit can be
 * called again if the car's shape changes.
 */
#include "state/cars/CarNavMeshObstacle.h"

#include "engine/core/Members.h"
#include "engine/nav/NavObstacle.h"
#include "state/cars/CarFootprint.h"

#include <algorithm>

KIND(CarNavMeshObstacle, Component)
{
    FIELD(sidePadding);
    FIELD(depthBelowRoot);
}

CarNavMeshObstacle* CarNavMeshObstacle::Ensure(SceneObject& car)
{
    return car.GetOrAdd<CarNavMeshObstacle>();
}

void CarNavMeshObstacle::OnStarted()
{
    obstacle = Object().GetOrAdd<NavObstacle>();
    Fit();
}

void CarNavMeshObstacle::Fit()
{
    if (!obstacle)
        return;
    Bounds bounds = CarFootprint::GetLocalBounds(Object());
    // With the default fields, a box 2 wide whose bottom is at -0.5 becomes 2.2 wide and reaches
    // down to -1.5.
    bounds.min.y = std::min(bounds.min.y, -depthBelowRoot);
    obstacle->center = bounds.Center();
    obstacle->size = bounds.Size() + Vec3(2 * sidePadding, 0, 2 * sidePadding);
    obstacle->moveThreshold = 0.3f;
    obstacle->secondsToRest = 0.5f;
    obstacle->Refresh();
}
