// The player's cars on the yard: who has which spot, and putting cars there.
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/physics/Body.h"
#include "engine/prefs/Prefs.h"
#include "packages/vehicle/CarController.h"
#include "state/Ground.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarFootprint.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/OwnedCar.h"
#include "town/JunkyardSpot.h"
#include "trading/ParkingLayout.h"
#include "trading/ParkingSpot.h"
#include "trading/ShowroomParkingSpots.h"

#include <algorithm>

using Hearthforge::CarCustomization;
using Hearthforge::CarInfoRandomizer;
using Hearthforge::JunkyardSpot;

static constexpr float Clearance = 0.02f;
// Added to the rest height of a driven car, which then drops onto its wheels; a parked car gets
// only Clearance.
static constexpr float DropOfDriven = 0.5f;
static constexpr float OverflowStep = 3.2f; // from car to car
static constexpr float OverflowRowStep = 7;
// Together 24 * 4 = 96 places, the farthest 23 * 3.2 = 73.6 to the right and 3 * 7 = 21 behind the
// start.
static constexpr int LongestOverflow = 24, OverflowRows = 4;

static constexpr Vec3 ParkedAxes(1, 0, 1); // a parked car can't be pushed away

// --- whose cars --------------------------------------------------------------------------------------------

bool ShowroomParkingSpots::IsEligible(const SceneObject& car)
{
    const CarCustomization* custom = car.Get<CarCustomization>();
    const CarInfoRandomizer* info = car.Get<CarInfoRandomizer>();
    // Being bought isn't enough: a towing car, a car in a drag race and the junkyard's own truck
    // are left out. The prefab id must not be empty because the saved record is found by it.
    return custom && info && info->isPurchased && !custom->CarPrefId.empty() && !custom->isTowingCar &&
           !info->isInDragRaceMode &&
           !(JunkyardSpot::instance && JunkyardSpot::instance->TowingTruck == &car);
}

bool ShowroomParkingSpots::IsDriven(const SceneObject& car)
{
    const CarInfoRandomizer* info = car.Get<CarInfoRandomizer>();
    return info && info->isInCar;
}

std::vector<SceneObject*> ShowroomParkingSpots::GetOwnedCars() const
{
    std::vector<SceneObject*> cars;
    for (const CarCustomization* custom : Find::All<CarCustomization>())
        if (IsEligible(custom->Object()))
            cars.push_back(&custom->Object());
    return cars;
}

// --- a car and its spot ------------------------------------------------------------------------------------

void ShowroomParkingSpots::AssignCar(SceneObject& car, ParkingSpot& spot)
{
    // A car already on this spot keeps it, without a needless round of deleting and saving.
    if (spot.currentCar == &car)
        return;
    // Both the car's old claim and the spot's former car are cleared before the new link is set,
    // because UnassignCar empties every place that points to the car it is given. Afterwards a car
    // has at most one spot and a spot one car.
    UnassignCar(car);
    if (SceneObject* former = spot.currentCar.Get()) {
        Log::Warning("ShowroomParkingSpots: spot {} reassigned from {} to {}", spot.ParkingId, former->Name(),
                     car.Name());
        // The former car loses its claim but isn't moved here; whoever reassigns an occupied spot
        // has to find it another place.
        UnassignCar(*former);
    }
    spot.currentCar = &car;
    if (CarCustomization* custom = car.Get<CarCustomization>()) {
        custom->assignedSpotId = spot.ParkingId;
        OwnedCar(custom->CarPrefId).Set(CarKeys::ParkingSpot, spot.ParkingId);
    }
    Prefs::Save();
}

// The save first: it goes back when a later step fails.
void ShowroomParkingSpots::UnassignCar(SceneObject& car)
{
    if (CarCustomization* custom = car.Get<CarCustomization>()) {
        OwnedCar(custom->CarPrefId).Delete(CarKeys::ParkingSpot);
        Prefs::Save();
        custom->assignedSpotId = -1;
    }
    // Goes through all places instead of trusting assignedSpotId, so a link that disagrees with
    // the id is cleared as well. Calling this for a car without a spot does no harm.
    for (const Place& place : places)
        if (place.spot->currentCar == &car)
            place.spot->currentCar = {};
}

// A null spot means the overflow row. In both cases the claim is settled first and PlaceCar then
// saves the position that goes with it.
void ShowroomParkingSpots::Park(SceneObject& car, ParkingSpot* spot)
{
    if (spot) {
        AssignCar(car, *spot);
        PlaceCar(car, spot->Object().Position(), spot->Object().Rotation());
    } else {
        UnassignCar(car);
        PlaceCar(car, OverflowPosition(car), OverflowStart().Rotation());
    }
}

// --- putting cars somewhere --------------------------------------------------------------------------------

static float GroundHeight(const Vec3& position)
{
    // The search starts above the given point, so ground that lies somewhat higher is found too:
    // for a height of 10 it starts at 12.5. Without any ground the given height is kept.
    constexpr float Above = 2.5f, Depth = 8;
    const std::optional<Vec3> ground =
        Ground::Below(position + Space::Up * Above, Depth, Ground::Of::LandForCars);
    return ground ? ground->y : position.y;
}

void ShowroomParkingSpots::PlaceCar(SceneObject& car, const Vec3& position, const Quat& rotation)
{
    constexpr int StepsToNotice = 2;
    CarCustomization* custom = car.Get<CarCustomization>();
    if (custom) {
        custom->isProgrammaticMove = true;
        // An older entry for the same car has to go, or its count would run out first and clear
        // the flag too early for this move.
        std::erase_if(moves, [&car](const Move& move) { return move.car == &car; });
        moves.push_back({&car, StepsToNotice});
    }
    car.SetRotation(rotation);
    if (Body* body = car.Get<Body>()) {
        // Only x and z are locked; the height stays free.
        body->SetLockedPosition(ParkedAxes);
        body->SetKinematic(true);
    }
    // With ground at 0 and a rest height of 0.4 the car is put at 0.42. The height passed in only
    // serves to find the ground.
    const float height = GroundHeight(position) + GetRestHeight(car) + Clearance;
    car.SetPosition({position.x, height, position.z});
    // Saved last, when position and rotation are final.
    if (custom)
        custom->SavePos();
}

// Until physics has seen the move, a car that leaves a trigger hasn't been driven out of it.
void ShowroomParkingSpots::OnPhysicsStep()
{
    std::erase_if(moves, [](Move& move) {
        // An entry starting at 2 survives two steps, going to 1 and then 0; the third step clears
        // the flag and drops it. The entry of a car that no longer exists goes at once, without
        // touching the car.
        if (move.car && move.stepsLeft-- > 0)
            return false;
        if (move.car)
            move.car->Get<CarCustomization>()->isProgrammaticMove = false;
        return true;
    });
}

void ShowroomParkingSpots::MoveDrivenCar(SceneObject& car, const Vec3& position, const Quat& rotation)
{
    // The speed is taken away, or the car would go on moving from its new place as fast as before.
    // Unlike PlaceCar this neither makes the body kinematic nor saves the position, since the
    // player is still driving.
    if (Body* body = car.Get<Body>()) {
        body->SetVelocity(Vec3(0));
        body->SetAngularVelocity(Vec3(0));
    }
    const float height = GroundHeight(position) + GetRestHeight(car) + DropOfDriven;
    car.SetPositionAndRotation({position.x, height, position.z}, rotation);
}

// A driven car keeps its claim to a spot here, while a parked one gives it up, because the target
// is an arbitrary position and not a spot.
void ShowroomParkingSpots::MoveCarTo(SceneObject& car, const Vec3& position, const Quat& rotation)
{
    if (IsDriven(car))
        return MoveDrivenCar(car, position, rotation);
    if (IsEligible(car))
        UnassignCar(car);
    PlaceCar(car, position, rotation);
}

const SceneObject& ShowroomParkingSpots::OverflowStart() const
{
    if (currentLayout && currentLayout->overflowPoint)
        return *currentLayout->overflowPoint;
    // Without a layout point the row begins at the first place, and without places at this object
    // itself, so there is always a start.
    return places.empty() ? Object() : places.front().spot->Object();
}

// The first place in the row, or in those behind it, where no car stands.
Vec3 ShowroomParkingSpots::OverflowPosition(const SceneObject& car) const
{
    const SceneObject& start = OverflowStart();
    for (int row = 0; row < OverflowRows; ++row)
        for (int column = 0; column < LongestOverflow; ++column) {
            // Columns go to the right and rows backwards: column 2 in row 1 is 6.4 to the right
            // and 7 behind the start. A row is tried to its end before the next one.
            const Vec3 place = start.Position() + start.Right() * (OverflowStep * float(column)) -
                               start.Forward() * (OverflowRowStep * float(row));
            // The room is tested at the height where the car will rest, but the place is returned
            // without that height, since the placing methods add it themselves.
            if (HasRoomAt(car, place + Space::Up * GetRestHeight(car), start.Rotation()))
                return place;
        }
    // With every place taken the start is used, even though another car may stand there.
    return start.Position();
}

// --- what happens to cars ----------------------------------------------------------------------------------

static void SwitchOff(SceneObject& car)
{
    if (CarInfoRandomizer* info = car.Get<CarInfoRandomizer>())
        info->PutCarOutOfSale();
    if (CarController* controller = car.Get<CarController>())
        controller->SetEnabled(false);
}

void ShowroomParkingSpots::ParkNewCar(SceneObject& car)
{
    SwitchOff(car);
    Park(car, FindFirstFreeSpot(&car, true));
}

void ShowroomParkingSpots::ReturnCarToDealership(SceneObject& car)
{
    SwitchOff(car);
    ParkingSpot* own = GetSpotOf(car);
    // The car's own spot goes before any free one; if there is neither, Park receives null and
    // uses the overflow row.
    Park(car, own ? own : FindFirstFreeSpot(&car, true));
}

void ShowroomParkingSpots::RecoverCar(SceneObject& car)
{
    // Only the heading is kept from the old rotation, so a car lying on its side or roof is set
    // upright.
    if (IsDriven(car))
        return MoveDrivenCar(car, OverflowPosition(car), Space::Yaw(Space::ToEuler(car.Rotation()).y));
    ParkingSpot* own = GetSpotOf(car);
    Park(car, own ? own : FindFirstFreeSpot(&car, true));
}

void ShowroomParkingSpots::OnCarTeleported(SceneObject& car)
{
    if (!IsEligible(car))
        return;
    // Both steps are needed for the next start: SpawnOwnedCars goes back to a saved position first
    // only for a car that has no spot on record.
    UnassignCar(car);
    car.Get<CarCustomization>()->SavePos();
}

void ShowroomParkingSpots::OnCarColliderLeftSpot(const ParkingSpot& spot, SceneObject& car)
{
    const CarCustomization* custom = car.Get<CarCustomization>();
    // A car can have several colliders, and each reports when it leaves. The claim ends only when
    // none of them is left inside and the car wasn't moved by code.
    if (custom && !custom->isProgrammaticMove && !spot.HasCarInside(car))
        UnassignCar(car);
}

void ShowroomParkingSpots::RemoveOwnedCar(SceneObject& car)
{
    // Done while the car still exists, because clearing the record and the spot needs the car
    // itself.
    UnassignCar(car);
    RemoveCar(car);
}

// --- measures ----------------------------------------------------------------------------------------------

const ShowroomParkingSpots::Measures& ShowroomParkingSpots::MeasuresOf(const SceneObject& car) const
{
    if (const auto found = measures.find(&car); found != measures.end())
        return found->second;
    // Entries of cars that are gone are dropped whenever a new car is measured, so the cache
    // doesn't grow with every car that ever stood here.
    std::erase_if(measures, [](const auto& each) { return !each.first; });
    return measures.emplace(&car, Measures{CarFootprint::RestHeight(car), CarFootprint::GetLocalBounds(car)})
        .first->second;
}

float ShowroomParkingSpots::GetRestHeight(const SceneObject& car) const
{
    return MeasuresOf(car).restHeight;
}

// To be called when the shape of a car has changed; the next query then measures it anew.
void ShowroomParkingSpots::Measure(const SceneObject& car)
{
    measures.erase(&car);
}

Vec3 ShowroomParkingSpots::GetCarCenter(const SceneObject& car) const
{
    // The footprint's centre is in the car's own space and turns with it, so it can lie away from
    // the pivot.
    return car.PointToWorld(MeasuresOf(car).footprint.Center());
}
