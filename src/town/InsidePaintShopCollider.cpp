/*
 * Ties this zone to the bay of the paint shop, looked up at each call.
 */
#include "town/InsidePaintShopCollider.h"

#include "engine/core/Members.h"
#include "services/CarPaintTrigger.h"

KIND(InsidePaintShopCollider, Hearthforge::JobZone) {}

Hearthforge::ServiceBay* InsidePaintShopCollider::Bay() const
{
    return Hearthforge::CarPaintTrigger::instance.Get();
}
