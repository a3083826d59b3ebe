// The player's cars come back at the start: to their spots, to where he left them, or to wherever there is
// room.
#include "engine/core/Log.h"
#include "engine/physics/Body.h"
#include "engine/prefs/Prefs.h"
#include "packages/vehicle/CarController.h"
#include "services/GarageOccupiedSpot.h"
#include "startup/FirebaseDispatch.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarLoader.h"
#include "state/cars/CarSafety.h"
#include "state/cars/OwnedCar.h"
#include "state/cars/OwnedCars.h"
#include "trading/ParkingSpot.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/loading/DPLoadScreen.h"

#include <algorithm>

using Hearthforge::CarCustomization;
using Hearthforge::CarInfoRandomizer;

static constexpr std::string_view LoadHold = "ShowroomParkingSpots (dealership cars)";

void ShowroomParkingSpots::OnStarted()
{
    StartRoutine(SpawnWithoutBuilding());
}

// The fallback for a scene in which nobody else starts the spawning. After two frames either flag
// means that the cars are there or on their way, and a second run would create each of them twice.
Routine ShowroomParkingSpots::SpawnWithoutBuilding()
{
    co_await Wait::Frame();
    co_await Wait::Frame();
    if (carsSpawned || spawnScheduled)
        co_return;
    Log::Warning("ShowroomParkingSpots: no dealership was loaded, spawning cars on the scene spots.");
    ApplyLayout(nullptr);
    SpawnOwnedCars();
}

Routine ShowroomParkingSpots::SpawnOwnedCarsNextFrame()
{
    DPLoadScreen::BeginHold(LoadHold);
    co_await Wait::Frame();
    // The ids are copied once, so the count to wait for stays the same while frames go by.
    const std::vector<std::string> ids = OwnedCars::Ids();
    for (const std::string& id : ids)
        CarLoader::Preload(id);
    for (;;) {
        const auto loaded = std::ranges::count_if(ids, &CarLoader::IsLoaded);
        // Without cars the progress is 1 rather than 0 / 0, and the loop ends at once; with 3 of 4
        // loaded it is 0.75.
        DPLoadScreen::ReportHold(ids.empty() ? 1 : float(loaded) / float(ids.size()));
        if (size_t(loaded) == ids.size())
            break;
        co_await Wait::Frame();
    }
    Guarded("SpawnOwnedCars", [this] { SpawnOwnedCars(); });
    DPLoadScreen::EndHold(LoadHold);
}

SceneObject* ShowroomParkingSpots::SpawnOwnedCar(const std::string& id, const Vec3& position)
{
    SceneObject* car = CarLoader::Instantiate(id, position, Quat(1, 0, 0, 0));
    if (!car) {
        Log::Warning("ShowroomParkingSpots: no car prefab for {}", id);
        return nullptr;
    }
    // The id has to be set before the car is parked or unassigned, since its saved record is
    // looked up by it.
    car->Get<CarCustomization>()->CarPrefId = id;
    CarInfoRandomizer& info = *car->Get<CarInfoRandomizer>();
    info.isPurchased = true;
    info.PutCarOutOfSale();
    if (CarController* controller = car->Get<CarController>())
        controller->SetEnabled(false);
    // A kinematic body doesn't fall, so the car can hang at the waiting place until it is given a
    // position.
    if (Body* body = car->Get<Body>())
        body->SetKinematic(true);
    return car;
}

static bool ReturnToPlace(SceneObject& car)
{
    const bool hasPlace = car.Get<CarCustomization>()->LoadPos();
    if (hasPlace)
        Hearthforge::GarageOccupiedSpot::Clear(car);
    return hasPlace;
}

// On the spot below it, or beside all other cars.
bool ShowroomParkingSpots::StayWhereItWasLeft(SceneObject& car)
{
    if (!ReturnToPlace(car)) {
        CarSafety::Report("BadSavedPosition", &car);
        return false;
    }
    // The spot is searched under the car's centre, not its pivot. If it can't be taken, the car
    // may still stay where it was saved, provided that it overlaps no other car.
    ParkingSpot* spot = FindSpotUnder(GetCarCenter(car));
    if (spot && spot->IsUnlocked() && !spot->IsOccupied() && !spot->IsPhysicallyBlocked(&car, true)) {
        Park(car, spot);
        return true;
    }
    return !OverlapsAnotherCar(car);
}

// Places cars in order of their claim: first those with a saved spot, then those left somewhere,
// then the rest. Each pass sees the cars that the earlier ones have put down, so a car without a
// claim can't take a place that another one has saved.
void ShowroomParkingSpots::SpawnOwnedCars()
{
    constexpr float WaitingHeight = 100; // in nobody's way until they have their places
    carsSpawned = true;
    RefreshUnlocks();
    const Vec3 waitingPlace = OverflowStart().Position() + Space::Up * WaitingHeight;
    const bool keepsPlaces = FirebaseDispatch::Instance().GetEnableSaveCarPosition();

    std::vector<SceneObject*> left, homeless;
    for (const std::string& id : OwnedCars::Ids()) {
        SceneObject* car = SpawnOwnedCar(id, waitingPlace);
        if (!car)
            continue;
        const OwnedCar record(id);
        ParkingSpot* spot = GetSpotById(record.Get(CarKeys::ParkingSpot, -1));
        // A saved spot that is missing, inactive or already occupied sends the car to the
        // homeless; its saved position isn't tried before the free spots are.
        if (spot && spot->Object().IsActive() && !spot->IsOccupied())
            Park(*car, spot);
        else if (keepsPlaces && !record.Has(CarKeys::ParkingSpot) && record.Has(CarKeys::PositionX))
            left.push_back(car);
        else
            homeless.push_back(car);
    }
    for (SceneObject* car : left)
        if (!StayWhereItWasLeft(*car)) {
            // Back up to the waiting place, so that it doesn't stand in the way of the cars still
            // to be checked.
            car->SetPosition(waitingPlace);
            homeless.push_back(car);
        }
    for (SceneObject* car : homeless) {
        ParkingSpot* spot = FindFirstFreeSpot(car, true);
        // The saved position is only tried when no spot is free. A car that fits there loses its
        // old spot record and stays; otherwise Park gets a null spot and puts it in the overflow
        // row.
        const bool hasPlace = !spot && keepsPlaces && ReturnToPlace(*car);
        if (hasPlace && !OverlapsAnotherCar(*car))
            UnassignCar(*car);
        else
            Park(*car, spot);
    }
    Prefs::SetInt("carParkingSpotsMigrated", 1);
    Prefs::Save();
}
