#include "town/TeleportFacing.h"

#include "base/Unicode.h"
#include "engine/core/Find.h"
#include "engine/render/MeshRenderer.h"
#include "hud/GameCanvas.h"
#include "market/AuctionSpot.h"
#include "minigames/DragRacingSpot.h"
#include "minigames/DriftingSpot.h"
#include "minigames/SpeedTestSpot.h"
#include "player/CameraScript.h"
#include "services/AutomaticCarWashTrigger.h"
#include "services/CarDetailingTrigger.h"
#include "services/GarageSpot.h"
#include "services/GasStationSpot.h"
#include "services/LiftStationSpot.h"
#include "town/JunkyardSpot.h"
#include "town/TriggerCarSpawn.h"

using Hearthforge::CameraScript;
using Hearthforge::GameCanvas;

static constexpr float MaxDistance = 80; // metres

void TeleportFacing::Face(const Vec3& from, const SceneObject* fallback, const SceneObject* explicitTarget)
{
    CameraScript* eyes = CameraScript::Instance.Get();
    if (!eyes)
        return;
    if (explicitTarget)
        eyes->LookAt(explicitTarget->Position());
    else if (const std::optional<Sight> sight = TryNearest(from))
        eyes->LookAt(sight->point);
    else if (fallback)
        eyes->SnapYawTo(*fallback);
}

// The one closest by, but not the one on which he stands.
class Nearest {
public:
    explicit Nearest(const Vec3& from) : from(from) {}

    void Consider(const Vec3& point, std::string_view name)
    {
        const Vec3 way = point - from;
        const float distance = way.x * way.x + way.z * way.z;
        if (distance <= 1 || distance >= least)
            return;
        least = distance;
        best = {point, std::string(name)};
    }

    template <class Place>
    void ConsiderAll()
    {
        for (const Place* place : Find::All<Place>(true))
            Consider(place->Object().Position(), place->Object().Name());
    }

    std::optional<TeleportFacing::Sight> best;

private:
    Vec3 from;
    float least = MaxDistance * MaxDistance;
};

static Vec3 MiddleOf(const SceneObject& building)
{
    std::optional<Bounds> bounds;
    for (const MeshRenderer* part : building.GetAllBelow<MeshRenderer>()) {
        const std::string name = ToUpper(part->Object().Name());
        if (name.find("TERRAIN") != std::string::npos || name.find("VEGETATION") != std::string::npos)
            continue;
        bounds = bounds ? bounds->Joined(part->WorldBounds()) : part->WorldBounds();
    }
    return bounds ? bounds->Center() : building.Position();
}

std::optional<TeleportFacing::Sight> TeleportFacing::TryNearest(const Vec3& from)
{
    Nearest nearest(from);
    if (const GameCanvas* hud = GameCanvas::Instance.Get()) {
        if (hud->HouseInstance)
            nearest.Consider(MiddleOf(*hud->HouseInstance), "House");
        if (hud->DealershipInstance)
            nearest.Consider(MiddleOf(*hud->DealershipInstance), "Dealership");
    }
    if (nearest.best)
        return nearest.best;
    nearest.ConsiderAll<Hearthforge::GasStationSpot>();
    nearest.ConsiderAll<Hearthforge::LiftStationSpot>();
    nearest.ConsiderAll<Hearthforge::GarageSpot>();
    nearest.ConsiderAll<Hearthforge::JunkyardSpot>();
    nearest.ConsiderAll<AuctionSpot>();
    nearest.ConsiderAll<DragRacingSpot>();
    nearest.ConsiderAll<DriftingSpot>();
    nearest.ConsiderAll<Hearthforge::AutomaticCarWashTrigger>();
    nearest.ConsiderAll<Hearthforge::CarDetailingTrigger>();
    nearest.ConsiderAll<TriggerCarSpawn>();
    nearest.ConsiderAll<SpeedTestSpot>();
    return nearest.best;
}
