/*
 * Keeps a copied dot on the map for each of the player's cars and the tow truck he owns. Refresh
 * matches the dots to the cars at intervals, while OnLateFrame moves and shows them on every
 * frame. Disabling destroys the dots, and the next refresh builds them again.
 */
#include "town/OwnedCarsMapDots.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/Rectangle.h"
#include "hud/HudPart.h"
#include "packages/map/TownMap.h"
#include "state/Progress.h"
#include "town/JunkyardSpot.h"
#include "trading/ShowroomParkingSpots.h"

#include <algorithm>

using namespace Hearthforge;

KIND(OwnedCarsMapDots, Component)
{
    ORDER(4); // the map has moved by then
    FIELD(map);
    FIELD(dot);
    FIELD(legend);
    FIELD(refreshInterval);
}

static std::vector<SceneObject*> OwnCars()
{
    std::vector<SceneObject*> cars = ShowroomParkingSpots::instance->GetOwnedCars();
    // The tow truck isn't taken from the parking spots, so it is added here once it is owned and
    // present.
    if (Progress::OwnsTowTruck.Exists() && JunkyardSpot::instance && JunkyardSpot::instance->TowingTruck)
        cars.push_back(JunkyardSpot::instance->TowingTruck.Get());
    return cars;
}

void OwnedCarsMapDots::Refresh()
{
    const std::vector<SceneObject*> cars = OwnCars();
    std::erase_if(dots, [&](const auto& each) {
        // A car that was destroyed leaves an empty reference, which isn't among the cars either,
        // so its dot goes too.
        const bool isGone = !std::ranges::count(cars, each.first.Get());
        if (isGone && each.second)
            each.second->Destroy();
        return isGone;
    });
    for (SceneObject* car : cars)
        if (std::ranges::none_of(dots, [&](const auto& each) { return each.first == car; })) {
            SceneObject* copy = dot->Instantiate(&map->content->Object());
            copy->SetName("CarDot_" + car->Name());
            copy->SetSiblingIndex(0); // below the pins
            dots.emplace_back(car, copy);
        }
}

void OwnedCarsMapDots::OnLateFrame()
{
    if (!map || !ShowroomParkingSpots::instance)
        return;
    if (Clock::UnscaledTime() >= nextRefresh) {
        nextRefresh = Clock::UnscaledTime() + refreshInterval;
        // Runs before the loop below, so a new dot is placed in the frame in which it is made.
        Refresh();
    }
    HudPart::Show(legend, map->IsFull() && !dots.empty());
    for (const auto& [car, mark] : dots) {
        // The car that the map follows gets no dot, nor does an inactive one; their dots are
        // hidden, not destroyed.
        const bool isShown = car && car->IsActive() && car != map->followed;
        mark->SetActive(isShown);
        if (isShown)
            mark->Get<Rectangle>()->SetPosition(map->PositionOf(car->Position()));
    }
}

void OwnedCarsMapDots::OnDisabled()
{
    for (const auto& [car, mark] : dots)
        if (mark)
            mark->Destroy();
    dots.clear();
    // Makes the first frame after enabling refresh at once.
    nextRefresh = 0;
    HudPart::Show(legend, false);
}
