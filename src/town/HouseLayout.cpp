/*
 * Clears the ground that a house is going to cover. The hero goes to the spawn point first, then
 * each car that touches the area goes to a free parking point or, when these run out, to a row.
 * All the cars concerned are lifted before the first one is set down, so that none blocks a point
 * with its old position.
 */
#include "town/HouseLayout.h"

#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "engine/prefs/Prefs.h"
#include "player/HeroPlayerScript.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarFootprint.h"
#include "town/JunkyardSpot.h"
#include "trading/ShowroomParkingSpots.h"

#include <algorithm>
#include <array>

KIND(HouseLayout, Component)
{
    FIELD(houseArea);
    FIELD(playerSpawnPoint);
    FIELD(parkingPoints);
    FIELD(overflowPoint);
}

using Hearthforge::CarCustomization;
using Hearthforge::HeroPlayerScript;
using Hearthforge::JunkyardSpot;

void HouseLayout::MoveOccupantsOut()
{
    HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    if (hero && hero->Object().IsActive() && playerSpawnPoint && houseArea &&
        houseArea->Contains(hero->Object().Position()))
        hero->StandAt(*playerSpawnPoint);
    // MoveCarsOut uses both without a further test, so it may only be called when both are there.
    if (houseArea && ShowroomParkingSpots::instance)
        MoveCarsOut();
}

// With its middle or one of its corners
bool HouseLayout::Covers(const SceneObject& car) const
{
    // The box is in the car's own space, and PointToWorld turns its corners with the car. With a
    // half size of 1 by 2 the points tested are the middle and (±1, ±2) around it.
    const Bounds room = CarFootprint::GetLocalBounds(car);
    const Vec3 middle = room.Center(), half = room.HalfSize();
    constexpr std::array Corners{Vec2(0), Vec2(-1, -1), Vec2(-1, 1), Vec2(1, -1), Vec2(1, 1)};
    return std::ranges::any_of(Corners, [&](const Vec2& corner) {
        return houseArea->Contains(car.PointToWorld(middle + Vec3(corner.x * half.x, 0, corner.y * half.z)));
    });
}

static bool IsTowTruck(const SceneObject& car)
{
    return JunkyardSpot::instance && JunkyardSpot::instance->TowingTruck == &car;
}

// The driven one first. Each takes the next point that is free, and the others stand in a row.
void HouseLayout::MoveCarsOut()
{
    constexpr int PlacesInRow = 8;
    constexpr float BetweenCars = 3.2f; // metres
    ShowroomParkingSpots& showroom = *ShowroomParkingSpots::instance;
    std::vector<SceneObject*> cars;
    for (const CarCustomization* car : Find::All<CarCustomization>())
        if ((ShowroomParkingSpots::IsEligible(car->Object()) ||
             ShowroomParkingSpots::IsDriven(car->Object()) || IsTowTruck(car->Object())) &&
            Covers(car->Object()))
            cars.push_back(&car->Object());
    if (cars.empty())
        return;
    // Stable, so that the other cars keep the order in which they were found.
    std::ranges::stable_partition(cars,
                                  [](SceneObject* car) { return ShowroomParkingSpots::IsDriven(*car); });

    for (SceneObject* car : cars) // out of each other's way
        car->SetPosition(car->Position() + Space::Up * 100.0f);
    size_t next = 0;
    int inRow = 0;
    for (SceneObject* car : cars) {
        // The index never goes back, so a point passed over for one car is not tried for the next.
        // With points 0 and 2 free and 1 taken, the first car gets 0, the second 2, and a third
        // goes to the row if there are no more points.
        while (next < parkingPoints.size() &&
               (!parkingPoints[next] ||
                !showroom.HasRoomAt(*car, parkingPoints[next]->Position(), parkingPoints[next]->Rotation())))
            ++next;
        if (next < parkingPoints.size()) {
            const SceneObject& point = *parkingPoints[next++];
            showroom.MoveCarTo(*car, point.Position(), point.Rotation());
            continue;
        }
        // Falls back from the overflow point to the spawn point and then to this object, so that
        // there is a start for the row in each case.
        const SceneObject& row = overflowPoint      ? *overflowPoint
                                 : playerSpawnPoint ? *playerSpawnPoint
                                                    : Object();
        // The offset runs from 0 to 7 * 3.2 = 22.4 metres; the third car in the row stands 2 * 3.2
        // = 6.4 metres along.
        const float along = float(inRow++ % PlacesInRow) * BetweenCars;
        showroom.MoveCarTo(*car, row.Position() + row.Right() * along, row.Rotation());
    }
    Prefs::Save();
}
