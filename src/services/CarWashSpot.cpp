/*
 * Leads the player through a wash by hand: a dirty car that isn't paid for points to the machine,
 * a paid one to the lance, and with the lance in hand to the car itself. NextStep works this out
 * afresh from the car's state, and the glow, the place of payment and the task shown build on it.
 * The glow changes only when ShowNextStep is called.
 */
#include "services/CarWashSpot.h"

#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "meta/Deeds.h"
#include "services/WashingPump.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"
#include "world/OutlineEffectBuyer.h"

KIND(Hearthforge::CarWashSpot, Hearthforge::ServiceBay)
{
    FIELD(TonomatCarWash);
    FIELD(FurtunSpalat);
}

namespace Hearthforge {

Ref<CarWashSpot> CarWashSpot::instance;

SceneObject* CarWashSpot::PaidAt(std::string_view deed) const
{
    return deed == Deeds::Wash ? NextStep() : nullptr;
}

void CarWashSpot::OnCarCame(CarInfoRandomizer& car)
{
    if (car.isInCar && car.IsDirty())
        GameCanvas::Instance->Show_Warning_Not("You can exit the car and start washing your car!", true);
    ShowNextStep();
}

SceneObject* CarWashSpot::NextStep() const
{
    const CarInfoRandomizer* car = ServicePrices::Info(currentCar.Get());
    if (!car || !car->IsDirty())
        return nullptr;
    if (!car->hasPaidForCarCleaning)
        return TonomatCarWash.Get();
    return WashingPump::Held ? currentCar.Get() : FurtunSpalat.Get();
}

void CarWashSpot::ShowNextStep()
{
    const SceneObject* next = NextStep();
    // The check for null keeps a missing step from matching a reference that isn't set. When the
    // car is the next step, neither of the two glows.
    OutlineEffectBuyer::Show(TonomatCarWash, next && next == TonomatCarWash);
    OutlineEffectBuyer::Show(FurtunSpalat, next && next == FurtunSpalat);
}

ServiceBay::Step CarWashSpot::LeftToDo() const
{
    const CarInfoRandomizer* car = ServicePrices::Info(currentCar.Get());
    const bool isPaid = car && car->hasPaidForCarCleaning && IsWithPlayer(*car);
    return isPaid ? Step{NextStep(), WashingPump::Held ? "Your car" : "Pressure washer"} : Step();
}

}
