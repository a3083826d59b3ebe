/*
 * Handles what is particular to the polishing bay, while ServiceBay does the rest. A car that
 * comes with the player raises a notice, and StartDetailing takes in whatever car stands there.
 * What is still to be done follows from two flags in the car's record, isUnderDetailing and
 * fullcarpolish.
 */
#include "services/CarDetailingTrigger.h"

#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "meta/Deeds.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"

KIND(Hearthforge::CarDetailingTrigger, Hearthforge::ServiceBay)
{
    FIELD(CarPlaceSpot);
    FIELD(CarExitSpot);
    FIELD(CarDetailer);
    OPERATION(StartDetailing);
}

namespace Hearthforge {

Ref<CarDetailingTrigger> CarDetailingTrigger::instance;

SceneObject* CarDetailingTrigger::PaidAt(std::string_view deed) const
{
    return deed == Deeds::Detailing && currentCar ? CarDetailer.Get() : nullptr;
}

void CarDetailingTrigger::OnCarCame(CarInfoRandomizer& car)
{
    if (IsWithPlayer(car))
        GameCanvas::Instance->Show_Warning_Not("carDetailingTechnician", true);
}

void CarDetailingTrigger::StartDetailing()
{
    if (currentCar)
        TakeIn();
    else
        GameCanvas::Instance->Show_Warning_Not("Please place the car on the green spot!", false);
}

bool CarDetailingTrigger::IsPolishDue() const
{
    const CarInfoRandomizer* car = ServicePrices::Info(currentCar.Get());
    return car && car->isUnderDetailing && !car->fullcarpolish;
}

const char* CarDetailingTrigger::WhyItStays(const CarInfoRandomizer& car) const
{
    return car.isUnderDetailing ? "carUnderDetailing" : nullptr;
}

ServiceBay::Step CarDetailingTrigger::LeftToDo() const
{
    // IsPolishDue must be asked first: it is true only if Info gave a record, so the dereference
    // after it never meets null in an empty bay.
    const bool isHis = IsPolishDue() && IsWithPlayer(*ServicePrices::Info(currentCar.Get()));
    return isHis ? Step{currentCar.Get(), "Polish the paint"} : Step();
}

}
