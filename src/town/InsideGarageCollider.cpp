/*
 * Hands the truck that this zone notes on to each lift, so that they all agree on it.
 */
#include "town/InsideGarageCollider.h"

#include "engine/core/Members.h"
#include "services/LiftStationSpot.h"

KIND(InsideGarageCollider, Hearthforge::JobZone) {}

void InsideGarageCollider::NoteTruck(SceneObject* truck)
{
    for (const Ref<Hearthforge::LiftStationSpot>& lift : Hearthforge::LiftStationSpot::all)
        lift->TowingCar = truck;
}
