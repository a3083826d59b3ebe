/*
 * Decides which pins of the map stand out, from the player's progress, the economy and the time of
 * day. About twice a second OnFrame lets Pick choose a list of names and hands it to Apply, which
 * keeps it in one static pointer and raises Changed when that pointer differs. Readers take the
 * list from Current, where null means that no pin is favoured.
 */
#include "town/MapFocus.h"

#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "meta/Deeds.h"
#include "meta/TutorialV2.h"
#include "state/EconomyService.h"
#include "state/PlayerStats.h"
#include "state/cars/CarInfoRandomizer.h"
#include "world/DayNightManager.h"

#include <algorithm>

KIND(MapFocus, Component) {}

Event<> MapFocus::Changed;

using Places = std::vector<std::string_view>;

// Shared by all instances. It points at lists that outlive the call to Pick, so the same choice
// gives the same address.
static const Places* current = nullptr;

static constexpr double CheckInterval = 0.5; // seconds

const Places* MapFocus::Current()
{
    return current;
}

// He bought it there, and came back without it: the game begins on foot at his office.
static bool HasLeftCarInVillage()
{
    constexpr float Across = 150; // m
    const SceneObject* village = Find::Object("NeighbourHoodMinimap").Get();
    return village && std::ranges::any_of(Find::All<Hearthforge::CarInfoRandomizer>(), [&](const auto* car) {
               return car->isPurchased && !car->isInCar &&
                      glm::distance(car->Object().Position(), village->Position()) < Across;
           });
}

// The first case that fits wins: the second economy asks its tutorial, then darkness beats the
// car's progress, and a car once sold ends the guidance by day.
static const Places* Pick()
{
    static const Places beforeFirstCar{"NeighbourHoodMinimap", "DealershipMinimap"};
    static const Places carBought{"DealershipMinimap", "CarRepairMinimap"};
    static const Places carServiced{"DealershipMinimap"};
    static const Places atNight{"Home"};

    if (EconomyService::IsV2()) {
        const Places& targets = TutorialV2::MapTargets();
        return targets.empty() ? nullptr : &targets;
    }
    if (DayNightManager::Instance && DayNightManager::Instance->isDark)
        return &atNight;
    if (Prefs::GetInt(Deeds::CarSold) > 0)
        return nullptr;
    if (Prefs::GetInt(Deeds::CarBought) == 0 || HasLeftCarInVillage())
        return &beforeFirstCar;
    return PlayerStats::CarServiced() ? &carServiced : &carBought;
}

void MapFocus::OnFrame()
{
    // Unscaled time goes on while the game's own time is stopped.
    if (Clock::UnscaledTime() < nextCheck)
        return;
    nextCheck = Clock::UnscaledTime() + CheckInterval;
    Apply(Pick());
}

void MapFocus::OnDisabled()
{
    Apply(nullptr);
}

void MapFocus::Apply(const Places* names)
{
    // The new list is stored before Changed is raised, so a listener that calls Current already
    // gets it.
    if (std::exchange(current, names) != names)
        Changed.Raise();
}
