/*
 * Ties this zone to the bay of the tuning garage and tells a player who comes in what to do there.
 */
#include "town/InsideTuningShopCollider.h"

#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "services/GarageSpot.h"
#include "ui/notifications/NotificationBand.h"

KIND(InsideTuningShopCollider, Hearthforge::JobZone) {}

Hearthforge::ServiceBay* InsideTuningShopCollider::Bay() const
{
    return Hearthforge::GarageSpot::instance.Get();
}

// Nobody stands here whom he could ask.
void InsideTuningShopCollider::OnPlayerCame()
{
    JobZone::OnPlayerCame();
    // The hint is left out when the bay is taken or missing, since a car could not be brought in
    // then.
    if (const Hearthforge::ServiceBay* bay = Bay(); bay && bay->IsFree())
        NotificationBand::Show(Texts::GetOrTerm("Drive a car in here to tune it."),
                               NotificationBand::Kind::Hint);
}
