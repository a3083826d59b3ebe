#include "town/TowRoutes.h"

#include "engine/content/Content.h"
#include "engine/content/RecordAsset.h"
#include "engine/core/Members.h"
#include "state/EconomyService.h"

RECORD(TowRoutes::Route)
{
    FIELD(seller);
    FIELD(carPosition);
    FIELD(carForward);
    FIELD(roadPoint);
    FIELD(roadDirection);
    FIELD(cameraPosition);
    FIELD(pickForward);
    FIELD(approachPath);
    FIELD(leavePath);
    FIELD(leaveFromCar);
}

RECORD(TowRoutes)
{
    FIELD(routes);
}

static const RecordAsset<TowRoutes> asset("TowRoutes");

static const TowRoutes::Route* Nearest(const std::shared_ptr<TowRoutes>& set, const Vec3& carPosition,
                                       float maxDistance)
{
    const TowRoutes::Route* nearest = nullptr;
    float least = maxDistance * maxDistance;
    if (set)
        for (const TowRoutes::Route& route : set->routes) {
            const Vec2 away(route.carPosition.x - carPosition.x, route.carPosition.z - carPosition.z);
            if (glm::dot(away, away) <= least) {
                least = glm::dot(away, away);
                nearest = &route;
            }
        }
    return nearest;
}

const TowRoutes::Route* TowRoutes::Find(const Vec3& carPosition, float maxDistance)
{
    static const auto town = Content::Load<TowRoutes>("TowRoutes");
    static const auto markets = Content::Load<TowRoutes>("TowRoutesV2"); // of the second economy alone
    const Route* route = EconomyService::IsV2() ? Nearest(markets, carPosition, maxDistance) : nullptr;
    return route ? route : Nearest(town, carPosition, maxDistance);
}
