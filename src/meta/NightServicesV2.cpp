/*
 * Collects the service bays of the scene once at the start and then checks each of them every
 * second. Closed decides whether it is their night; Check compares that with the state of each bay
 * and closes or opens it. Closing disables the bay's colliders and its worker's visible parts,
 * colliders and lights, and remembers them, so that opening restores exactly these.
 */
#include "meta/NightServicesV2.h"

#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "engine/render/Drawable.h"
#include "engine/render/Light.h"
#include "meta/TutorialV2.h"
#include "player/HeroPlayerScript.h"
#include "services/AutomaticCarWashTrigger.h"
#include "services/CarPaintTrigger.h"
#include "services/GarageSpot.h"
#include "services/LiftStationSpot.h"
#include "state/EconomyService.h"
#include "state/cars/CarInfoRandomizer.h"
#include "world/DayNightManager.h"

#include <algorithm>
#include <array>
#include <utility>

using namespace Hearthforge;

KIND(NightServicesV2, Component)
{
    OPERATION(Check);
}

void NightServicesV2::Ensure()
{
    if (!Find::First<NightServicesV2>(true))
        SceneObject::Create("NightServicesV2")->Add<NightServicesV2>();
}

// The tutorial sends the player to the repair garage and the painter whatever the hour.
bool NightServicesV2::Closed()
{
    const TutorialStep step = TutorialV2::Step();
    // Both named steps are included: from BringItToRepair to HaveItPainted the services stay open
    // at night.
    return EconomyService::IsV2() && DayNightManager::Instance && DayNightManager::Instance->isDark &&
           (step < TutorialStep::BringItToRepair || step > TutorialStep::HaveItPainted);
}

void NightServicesV2::OnStarted()
{
    // The four kinds share the base ServiceBay, so one list can hold them all. A bay created after
    // this isn't watched.
    const auto add = [this](const auto& spots) {
        for (ServiceBay* spot : spots)
            places.push_back({spot, {}});
    };
    add(Find::All<LiftStationSpot>(true));
    add(Find::All<CarPaintTrigger>(true));
    add(Find::All<AutomaticCarWashTrigger>(true));
    add(Find::All<GarageSpot>(true));
    CallRepeatedly("Check", 0, 1);
}

void NightServicesV2::Check()
{
    const bool isNight = Closed();
    for (Place& place : places) {
        if (!place.spot)
            continue;
        // Closing waits until the player is away, but opening doesn't. A closed bay also opens
        // during the night if it is no longer free or the tutorial reaches a step that needs it. A
        // free bay 20 m from him stays open at nightfall and closes at the first check that finds
        // him 30 m away or more.
        const bool isClosed = place.spot->isClosed, closes = isNight && place.spot->IsFree();
        if (closes && !isClosed && !place.IsInSight())
            place.Close();
        else if (isClosed && !closes)
            place.Open();
    }
}

// --- one of them -------------------------------------------------------------------------------------------

static Vec3 PlayerPosition()
{
    // When the hero's object is inactive, the car marked as driven gives the position. If there is
    // none, the hero's last position has to do, or the origin without a hero.
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    if (hero && hero->Object().IsActive())
        return hero->Object().Position();
    const auto cars = Find::All<CarInfoRandomizer>();
    const auto driven = std::ranges::find_if(cars, &CarInfoRandomizer::isInCar);
    return driven != cars.end() ? (*driven)->Object().Position() : hero ? hero->Object().Position() : Vec3(0);
}

bool NightServicesV2::Place::IsInSight() const
{
    // Sight means distance only, whichever way he looks. The worker is measured too, as he would
    // vanish before the player's eyes even if the bay itself were far enough.
    constexpr float SightMeters = 30;
    const auto isNear = [player = PlayerPosition()](const SceneObject& thing) {
        return glm::distance(player, thing.Position()) < SightMeters;
    };
    const Ref<SceneObject> worker = spot->GetPlan().worker;
    return isNear(spot->Object()) || (worker && isNear(*worker));
}

void NightServicesV2::Place::Close()
{
    const auto switchOff = [this](const auto& parts) {
        for (Component* part : parts)
            if (part->IsEnabled()) {
                part->SetEnabled(false);
                switchedOff.emplace_back(part);
            }
    };
    spot->isClosed = true;
    for (Component* part : spot->Object().AllComponents())
        if (part->GetKind().IsA(KindOf<Collider>()))
            switchOff(std::array{part});
    if (const Ref<SceneObject> worker = spot->GetPlan().worker) {
        switchOff(worker->GetAllBelow<Drawable>(true));
        switchOff(worker->GetAllBelow<Collider>(true));
        switchOff(worker->GetAllBelow<Light>(true));
    }
}

void NightServicesV2::Place::Open()
{
    spot->isClosed = false;
    // The list is emptied as it is taken, so the next closing starts afresh. Parts destroyed in
    // the meantime are skipped.
    for (const Ref<Component>& part : std::exchange(switchedOff, {}))
        if (part)
            part->SetEnabled(true);
}
