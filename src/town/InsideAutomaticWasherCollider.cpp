/*
 * Ties this zone to the bay of the automatic wash, looked up at each call rather than kept.
 */
#include "town/InsideAutomaticWasherCollider.h"

#include "engine/core/Members.h"
#include "services/AutomaticCarWashTrigger.h"

KIND(InsideAutomaticWasherCollider, Hearthforge::JobZone) {}

Hearthforge::ServiceBay* InsideAutomaticWasherCollider::Bay() const
{
    return Hearthforge::AutomaticCarWashTrigger::instance.Get();
}
