#include "services/RefuellingTrigger.h"

#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "hud/GameCanvas.h"
#include "services/FuelPump.h"
#include "services/GasStationSpot.h"
#include "state/GlobalFunctions.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"

KIND(Hearthforge::RefuellingTrigger, Hearthforge::ContactWork) {}

namespace Hearthforge {

float RefuellingTrigger::Seconds() const
{
    return GlobalFunctions::refuellingTime;
}

bool RefuellingTrigger::IsFor(const CarInfoRandomizer& /*car*/) const
{
    return currentPump && currentPump->isInserted;
}

void RefuellingTrigger::OnTriggerEntered(Collider& visitor)
{
    FuelPump* pump = visitor.Get<FuelPump>();
    if (!pump || (!pump->isInserted && !pump->TryInsertIntoCar(false)))
        return;
    CarInfoRandomizer& car = *Object().GetAbove<CarInfoRandomizer>();
    currentPump = pump;
    car.hasPaidForFuel = false;
    car.isRefuelling = true;
    Touch(car.Object());
}

void RefuellingTrigger::OnWorked(float part)
{
    currentPump->ShowFlow(part);
}

void RefuellingTrigger::OnDone(CarInfoRandomizer& car)
{
    currentPump->ShowFlow(1);
    car.refuellingComplete = true;
    currentPump->ResetToInitialPosition();
    if (car.IsUnpaid())
        GameCanvas::Instance->Show_Warning_Not(
            "Please pay for the fuel at the payment terminal next to the Gas Station door!", true);
}

void RefuellingTrigger::OnDisabled()
{
    ContactWork::OnDisabled();
    if (CarInfoRandomizer* car = ServicePrices::Info(currentCar.Get()))
        car->isRefuelling = false;
}

}
