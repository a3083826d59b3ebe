/*
 * Decides how the player travels, whether he may go at this hour, and carries out the start of a
 * trip. The place decides between bus and taxi, measured from the car he sits in or else from
 * himself. TryPay charges nothing: it checks the hour, gets him out of his car, then counts and
 * reports the trip.
 */
#include "town/TransportV2.h"

#include "engine/core/Find.h"
#include "engine/prefs/Prefs.h"
#include "hud/GameCanvas.h"
#include "meta/CountersV2.h"
#include "player/HeroPlayerScript.h"
#include "startup/Analytics/Telemetry.h"
#include "state/cars/CarInfoRandomizer.h"
#include "town/BusStop.h"
#include "world/DayNightManager.h"

#include <algorithm>

using Hearthforge::GameCanvas;

namespace TransportV2 {

static constexpr const char* PassKey = "v2_city_pass";
static constexpr float BusStopReach = 25; // metres

std::string NextDestination;

void GrantPass()
{
    Prefs::SetInt(PassKey, 1);
    Prefs::Save();
}

bool HasPass()
{
    return Prefs::GetInt(PassKey) == 1;
}

SceneObject* DrivenCar()
{
    SceneObject* car = GameCanvas::Instance ? GameCanvas::Instance->CurrentSelectedCar.Get() : nullptr;
    const auto* info = car ? car->Get<Hearthforge::CarInfoRandomizer>() : nullptr;
    // A car can be selected without the player sitting in it, so isInCar has the last word.
    return info && info->isInCar ? car : nullptr;
}

bool AtBusStop()
{
    const auto* player = Hearthforge::HeroPlayerScript::Instance.Get();
    const SceneObject* who = DrivenCar() ? DrivenCar() : player ? &player->Object() : nullptr;
    return who && std::ranges::any_of(Find::All<BusStop>(), [who](const BusStop* stop) {
               return glm::distance(stop->Object().Position(), who->Position()) <= BusStopReach;
           });
}

Mode ModeNow()
{
    return AtBusStop() ? Mode::Bus : Mode::Taxi;
}

bool RunsNow(bool toHome)
{
    // Without a day and night manager it counts as day.
    const bool runs = toHome || !DayNightManager::Instance || !DayNightManager::Instance->isDark;
    if (!runs)
        GameCanvas::Instance->Show_Warning_Not("At night you can only go home.", false);
    return runs;
}

bool TryPay(bool toHome)
{
    if (!RunsNow(toHome))
        return false;
    // Both are read before ExitCar, since they depend on the car he is still sitting in.
    const bool isBus = AtBusStop();
    const bool leavesCar = DrivenCar() != nullptr;
    if (leavesCar)
        GameCanvas::Instance->ExitCar();
    CountersV2::Add(isBus ? CountersV2::Bus : CountersV2::Taxi, 1);
    Telemetry::EconV2Action(isBus ? "travel_bus" : "travel_taxi",
                            {.detail = NextDestination, .n = leavesCar ? 1 : 0});
    // Emptied so that the next report can't carry an old destination. A refused trip returns
    // earlier and keeps it.
    NextDestination.clear();
    return true;
}

}
