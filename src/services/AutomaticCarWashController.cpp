#include "services/AutomaticCarWashController.h"

#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "services/AutomaticCarWashScript.h"
#include "services/AutomaticCarWashTrigger.h"
#include "services/Gleam.h"
#include "startup/Analytics/Telemetry.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarWear.h"

KIND(Hearthforge::AutomaticCarWashController, Hearthforge::ServiceWorker)
{
    FIELD(washingSeconds);
    FIELD(QuestionMark);
}

namespace Hearthforge {

static constexpr TimedJob::Terms washing{
    .title = "Automatic Wash..",
    .held = "carAutomaticWash",
    .isUnderIt = &CarInfoRandomizer::isUnderAutomaticWash,
    .ShowButtons = &GameCanvas::Show_AutomaticWashInstantBtns,
    .HideButtons = &GameCanvas::Hide_AutomaticWashInstantBtns,
};

AutomaticCarWashController::AutomaticCarWashController() : ServiceWorker(washing) {}

void AutomaticCarWashController::StartAutoWash()
{
    SceneObject* car = CarAt<AutomaticCarWashTrigger>();
    if (!car)
        return;
    ForceGoHome(); // whoever paid before gets his wash
    car->Get<CarInfoRandomizer>()->SaveAutomaticWash();
    tlmWashCost = ServicePrices::Wash(car);
    washingSeconds = ServicePrices::WashSeconds(car);
    Begin(*car);
    Work();
    SetWashing(true);
}

void AutomaticCarWashController::SetWashing(bool isWashing)
{
    HudPart::Show(QuestionMark, !isWashing);
    AutomaticCarWashTrigger::instance->SetRunning(isWashing);
}

void AutomaticCarWashController::OnWorked(float part)
{
    CarWear::ShowProgress(HeldCar(), CarWear::Job::Wash, part);
}

void AutomaticCarWashController::OnDone(bool isEarly)
{
    if (CarInfoRandomizer* car = ServicePrices::Info(HeldCar()))
        car->SaveCarClean();
    else
        return Telemetry::ServiceAbandoned("wash_auto", tlmWashCost, "");
    if (!isEarly)
        GameCanvas::Instance->Show_Warning_Not("Automatic Car Wash Finished! You can pickup your car!", true);
}

void AutomaticCarWashController::OnFreed(SceneObject* car)
{
    if (car) {
        car->Get<CarWear>()->ForgetTraces();
        Gleam::On(*car);
    }
    SetWashing(false);
    if (AutomaticCarWashScript* talk = Get<AutomaticCarWashScript>())
        talk->TurnBack();
}

}
