#include "services/AutomaticCarWashController.h"

#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "services/AutomaticCarWashTrigger.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"

KIND(Hearthforge::AutomaticCarWashController, Hearthforge::ServiceWorker)
{
    FIELD(washingSeconds);
    FIELD(QuestionMark);
}

namespace Hearthforge {

static SceneObject* CarInBay()
{
    return AutomaticCarWashTrigger::instance ? AutomaticCarWashTrigger::instance->currentCar.Get() : nullptr;
}

void AutomaticCarWashController::StartAutoWash()
{
    washingSeconds = ServicePrices::WashSeconds(CarInBay());
    Begin(CarInBay());
}

void AutomaticCarWashController::OnJobDone()
{
    if (CarInfoRandomizer* car = ServicePrices::Info(HeldCar()))
        car->SaveCarClean();
    if (GameCanvas::Instance)
        GameCanvas::Instance->Hide_AutomaticWashInstantBtns();
}

}
