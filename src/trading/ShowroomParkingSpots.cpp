#include "trading/ShowroomParkingSpots.h"

#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "player/HeroPlayerScript.h"
#include "state/cars/CarSafetyWatchdog.h"
#include "town/InsideDealershipCollider.h"
#include "trading/BuyerController.h"
#include "trading/ParkingLayout.h"
#include "trading/ParkingSpot.h"

#include <algorithm>
#include <limits>
#include <ranges>

using Hearthforge::BuyerController;
using Hearthforge::HeroPlayerScript;

KIND(ShowroomParkingSpots, Component)
{
    FIELD(ParkingSpots);
    FIELD(UnlockedParkingNbr);
    FIELD(DealershipOpen);
}

Ref<ShowroomParkingSpots> ShowroomParkingSpots::instance;

void ShowroomParkingSpots::OnCreated()
{
    instance = this;
    Object().GetOrAdd<CarSafetyWatchdog>();
    for (const Ref<SceneObject>& spot : ParkingSpots)
        places.push_back({spot->Get<ParkingSpot>(), spot->Position(), spot->Rotation()});
    const auto idOf = [](const Place& place) { return place.spot->ParkingId; };
    std::ranges::stable_sort(places, {}, idOf);
    for (size_t i = 1; i < places.size(); ++i)
        if (idOf(places[i]) == idOf(places[i - 1]))
            Log::Error("ShowroomParkingSpots: duplicate ParkingId {} on {}", idOf(places[i]),
                       places[i].spot->Object().Name());
}

// Their cars may stand somewhere else now.
static void RetargetBuyers()
{
    for (BuyerController* buyer : Find::All<BuyerController>())
        if (buyer->CarToBuy && !buyer->IsGoingHome())
            buyer->GoSomewhere();
}

// --- the building says where the spots are -----------------------------------------------------------------

void ShowroomParkingSpots::OnDealershipLoaded(SceneObject* building)
{
    ApplyLayout(building ? building->GetBelow<ParkingLayout>(true).Get() : nullptr);
    if (carsSpawned) {
        SeatCarsAnew();
        MovePlayerOutOfTheWay();
        RetargetBuyers();
    } else if (!spawnScheduled) {
        spawnScheduled = true;
        StartRoutine(SpawnOwnedCarsNextFrame());
    }
}

void ShowroomParkingSpots::ApplyLayout(const ParkingLayout* layout)
{
    currentLayout = layout;
    for (const Place& place : places) {
        SceneObject& spot = place.spot->Object();
        const SceneObject* anchor = layout ? layout->GetAnchor(place.spot->ParkingId) : nullptr;
        if (anchor)
            spot.SetPositionAndRotation(anchor->Position(), anchor->Rotation());
        else if (!layout)
            spot.SetPositionAndRotation(place.scenePosition, place.sceneRotation);
        spot.SetActive(anchor || !layout);
    }
    if (InsideDealershipCollider::instance)
        InsideDealershipCollider::instance->Cover(layout ? layout->dealershipArea.Get() : nullptr);
    RefreshUnlocks();
}

void ShowroomParkingSpots::RefreshUnlocks()
{
    for (const Place& place : places)
        place.spot->UpdateParking();
    UnlockedParkingNbr = int32_t(std::ranges::count_if(places, [](const Place& place) {
        return place.spot->IsUnlocked() && place.spot->Object().IsActiveItself();
    }));
}

// Cars go with their spots. Those whose spot is gone get another, and so do those that stood about.
void ShowroomParkingSpots::SeatCarsAnew()
{
    std::vector<SceneObject*> displaced;
    for (const Place& place : places) {
        SceneObject* car = place.spot->currentCar.Get();
        if (!car || IsDriven(*car))
            continue;
        if (place.spot->Object().IsActive()) {
            Park(*car, place.spot.Get());
        } else {
            UnassignCar(*car);
            displaced.push_back(car);
        }
    }
    for (SceneObject* car : GetOwnedCars())
        if (!GetSpotOf(*car) && !IsDriven(*car) && IsCarInDealershipArea(*car) &&
            std::ranges::count(displaced, car) == 0)
            displaced.push_back(car);
    for (SceneObject* car : displaced)
        Park(*car, FindFirstFreeSpot(car, true));
}

void ShowroomParkingSpots::MovePlayerOutOfTheWay() const
{
    HeroPlayerScript* player = HeroPlayerScript::Instance.Get();
    const InsideDealershipCollider* yard = InsideDealershipCollider::instance.Get();
    const SceneObject* place = currentLayout ? currentLayout->playerSpawnPoint.Get() : nullptr;
    if (place && player && player->Object().IsActive() && yard &&
        (yard->isPlayerInside || yard->Contains(player->Object().Position())))
        player->StandAt(*place);
}

bool ShowroomParkingSpots::IsCarInDealershipArea(const SceneObject& car) const
{
    const InsideDealershipCollider* yard = InsideDealershipCollider::instance.Get();
    return yard && yard->Contains(GetCarCenter(car));
}

bool ShowroomParkingSpots::IsAtYard(const SceneObject& car)
{
    return instance && instance->IsCarInDealershipArea(car);
}

// --- which spot --------------------------------------------------------------------------------------------

ParkingSpot* ShowroomParkingSpots::GetSpotById(int32_t parkingId) const
{
    const auto latestFirst = places | std::views::reverse; // should two have this id
    const auto found =
        std::ranges::find(latestFirst, parkingId, [](const Place& place) { return place.spot->ParkingId; });
    return found == latestFirst.end() ? nullptr : found->spot.Get();
}

ParkingSpot* ShowroomParkingSpots::GetSpotOf(const SceneObject& car) const
{
    const auto found =
        std::ranges::find_if(places, [&car](const Place& place) { return place.spot->currentCar == &car; });
    return found == places.end() ? nullptr : found->spot.Get();
}

ParkingSpot* ShowroomParkingSpots::FindSpotUnder(const Vec3& worldPoint) const
{
    for (const Place& place : places)
        if (place.spot->Object().IsActive() && place.spot->ContainsPoint(worldPoint))
            return place.spot.Get();
    return nullptr;
}

bool ShowroomParkingSpots::IsSpotFree(const ParkingSpot& spot, const SceneObject* forCar,
                                      bool checkPhysics) const
{
    return spot.Object().IsActive() && spot.IsUnlocked() &&
           (!spot.IsOccupied() || spot.currentCar == forCar) &&
           !(checkPhysics && spot.IsPhysicallyBlocked(forCar, false));
}

ParkingSpot* ShowroomParkingSpots::FindFirstFreeSpot(const SceneObject* forCar, bool checkPhysics) const
{
    for (const Place& place : places)
        if (IsSpotFree(*place.spot, forCar, checkPhysics))
            return place.spot.Get();
    return nullptr;
}

ParkingSpot* ShowroomParkingSpots::FindNearestFreeSpot(const Vec3& position, const SceneObject* forCar,
                                                       bool checkPhysics) const
{
    ParkingSpot* nearest = nullptr;
    float shortest = std::numeric_limits<float>::max();
    for (const Place& place : places) {
        const float distance = glm::distance(place.spot->Object().Position(), position);
        if (distance < shortest && IsSpotFree(*place.spot, forCar, checkPhysics)) {
            nearest = place.spot.Get();
            shortest = distance;
        }
    }
    return nearest;
}
