/*
 * Takes away the marks that lead home once the player arrives at night, on foot or in a car. By
 * day, or without a day and night manager, an arrival changes nothing.
 */
#include "town/InsidehomeCollider.h"

#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "hud/HudPart.h"
#include "state/cars/CarInfoRandomizer.h"
#include "world/DayNightManager.h"

KIND(InsidehomeCollider, Component)
{
    FIELD(HomeHudElement);
}

Ref<InsidehomeCollider> InsidehomeCollider::instance;

void InsidehomeCollider::OnTriggerEntered(Collider& visitor)
{
    const Body* body = visitor.AttachedBody();
    const bool isCar = body && body->Object().HasTag("MainCar");
    if (!DayNightManager::Instance || !DayNightManager::Instance->isDark ||
        !(isCar || visitor.Object().HasTag("Player")))
        return;
    // A car has an arrow of its own to hide; the mark for home goes in either case.
    if (isCar)
        if (const auto car = body->Get<Hearthforge::CarInfoRandomizer>())
            HudPart::Show(car->PathArrow, false);
    HudPart::Show(HomeHudElement, false);
}
