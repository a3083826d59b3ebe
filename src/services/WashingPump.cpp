#include "services/WashingPump.h"

#include "engine/core/Members.h"
#include "state/cars/CarInfoRandomizer.h"

KIND(Hearthforge::WashingPump, Hearthforge::WashingTool) {}

Ref<Hearthforge::WashingPump> Hearthforge::WashingPump::Held;

bool Hearthforge::WashingPump::IsFor(const CarInfoRandomizer& car) const
{
    return Held == this && car.hasPaidForCarCleaning && WashingTool::IsFor(car);
}
