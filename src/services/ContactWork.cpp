/*
 * Adds up game time while a tool touches a fitting car, reporting the part done in each frame
 * until the full time calls OnDone. Touch and LetGo switch the counting on and off; LetGo leaves
 * the seconds as they are.
 */
#include "services/ContactWork.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"

KIND(Hearthforge::ContactWork, Component) {}

namespace Hearthforge {

void ContactWork::Touch(SceneObject& car)
{
    if (currentCar != &car)
        accumulated = 0;
    currentCar = &car;
    pumpInside = true;
    ShowProgress();
}

void ContactWork::LetGo()
{
    pumpInside = false;
    HideProgress();
}

void ContactWork::OnTriggerEntered(Collider& visitor)
{
    const CarInfoRandomizer* car = CarInfoRandomizer::OfBody(visitor);
    if (car && IsFor(*car))
        Touch(car->Object());
}

void ContactWork::OnTriggerLeft(Collider& visitor)
{
    const CarInfoRandomizer* car = CarInfoRandomizer::OfBody(visitor);
    // Another car that leaves doesn't end the work on this one.
    if (car && currentCar == &car->Object())
        LetGo();
}

void ContactWork::OnFrame()
{
    if (!pumpInside)
        return;
    CarInfoRandomizer* car = ServicePrices::Info(currentCar.Get());
    if (!car || !IsFor(*car))
        return LetGo();
    accumulated += Clock::GameFrame();
    if (accumulated < Seconds()) {
        DrawProgress(title, Seconds() - accumulated, Seconds(), bar);
        return OnWorked(accumulated / Seconds());
    }
    // The seconds are cleared only afterwards, so if OnDone throws, both they and the touch
    // remain.
    OnDone(*car);
    accumulated = 0;
    LetGo();
}

}
