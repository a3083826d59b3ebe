#include "services/AutomaticCarWashTrigger.h"

#include "engine/anim/Animator.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "meta/Deeds.h"
#include "services/CarWashGantryFX.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"

KIND(Hearthforge::AutomaticCarWashTrigger, Hearthforge::ServiceBay)
{
    FIELD(CarSpot);
    FIELD(CarExitSpot);
    FIELD(CarAutomaticWashTechnician);
    FIELD(SmokeSteam);
    FIELD(useSteam);
    FIELD(RotativeBrushes);
    FIELD(CharacterExitSpot);
    FIELD(watch);
}

namespace Hearthforge {

static constexpr float SecondsToSettle = 0.5f;

Ref<AutomaticCarWashTrigger> AutomaticCarWashTrigger::instance;

void AutomaticCarWashTrigger::OnCreated()
{
    instance = this;
    SetRunning(false);
    if (RotativeBrushes && !RotativeBrushes->Get<CarWashGantryFX>())
        RotativeBrushes->Add<CarWashGantryFX>();
}

SceneObject* AutomaticCarWashTrigger::PaidAt(std::string_view deed) const
{
    return deed == Deeds::Wash && currentCar && !ServicePrices::TooCleanToWash(currentCar.Get())
               ? CarAutomaticWashTechnician.Get()
               : nullptr;
}

void AutomaticCarWashTrigger::OnCarCame(CarInfoRandomizer& car)
{
    if (IsWithPlayer(car))
        GameCanvas::Instance->Show_Warning_Not("carAutomaticWashTechnician", true);
}

void AutomaticCarWashTrigger::StartAutomaticWash()
{
    if (!currentCar) {
        GameCanvas::Instance->Show_Warning_Not("Please place the car on the automatic wash spot.", false);
        return;
    }
    TakeIn();
    CallLater(&AutomaticCarWashTrigger::FreezeCar, SecondsToSettle);
}

void AutomaticCarWashTrigger::FreezeCar()
{
    Body* body = currentCar ? currentCar->Get<Body>().Get() : nullptr;
    if (body && !currentCar->Get<CarInfoRandomizer>()->isInCar)
        body->SetKinematic(true);
}

void AutomaticCarWashTrigger::SetRunning(bool isRunning)
{
    HudPart::Show(SmokeSteam, isRunning && useSteam);
    if (Animator* brushes = RotativeBrushes ? RotativeBrushes->Get<Animator>().Get() : nullptr)
        brushes->SetEnabled(isRunning);
}

}
