/*
 * Hands the player the polisher on entering if a polish is due, and empties the hand on leaving,
 * after reporting a polish that is still due. Both ask the CarDetailingTrigger instance; while
 * there is none, no tool is given and nothing is reported.
 */
#include "services/DetailingInsideCollider.h"

#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "player/FPSHandRotator.h"
#include "services/CarDetailingTrigger.h"
#include "startup/Analytics/Telemetry.h"

KIND(Hearthforge::DetailingInsideCollider, Hearthforge::JobZone) {}

namespace Hearthforge {

static CarDetailingTrigger* Spot()
{
    return CarDetailingTrigger::instance.Get();
}

ServiceBay* DetailingInsideCollider::Bay() const
{
    return Spot();
}

void DetailingInsideCollider::OnPlayerCame()
{
    if (Spot() && Spot()->IsPolishDue())
        FPSHandRotator::Instance->Switch_Hand(Hand_Type::Polisher);
}

// The same car is reported once in a row.
static void ReportAbandoned()
{
    static std::string tlmLastAbandonedCarKey;
    if (!Spot() || !Spot()->IsPolishDue())
        return;
    std::string key = GameCanvas::TelemetryCarKey(Spot()->currentCar.Get());
    // Leaving car A twice reports it once, but A, B, A gives three reports, as only the last key
    // is kept.
    if (std::exchange(tlmLastAbandonedCarKey, key) != key)
        Telemetry::ServiceAbandoned("detailing", GameCanvas::Instance->carDetailingCost, "");
}

void DetailingInsideCollider::OnPlayerLeft()
{
    ReportAbandoned();
    FPSHandRotator::Instance->Switch_Hand(Hand_Type::Free); // which hides the polisher's progress, too
}

}
