#include "services/AutomaticCarWashController.h"

#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "services/AutomaticCarWashTrigger.h"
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
    car->Get<CarInfoRandomizer>()->SaveAutomaticWash();
    washingSeconds = ServicePrices::WashSeconds(car);
    Begin(*car);
    Work();
}

void AutomaticCarWashController::OnWorked(float part)
{
    CarWear::ShowProgress(HeldCar(), CarWear::Job::Wash, part);
}

void AutomaticCarWashController::OnDone(bool isEarly)
{
    if (CarInfoRandomizer* car = ServicePrices::Info(HeldCar()))
        car->SaveCarClean();
    if (!isEarly)
        GameCanvas::Instance->Show_Warning_Not("Automatic Car Wash Finished! You can pickup your car!", true);
}

}
