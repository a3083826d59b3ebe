#include "town/InsideTuningShopCollider.h"

#include "engine/core/Members.h"
#include "services/GarageSpot.h"

KIND(InsideTuningShopCollider, Hearthforge::JobZone) {}

Hearthforge::ServiceBay* InsideTuningShopCollider::Bay() const
{
    return Hearthforge::GarageSpot::instance.Get();
}
