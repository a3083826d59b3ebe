// Into a car and out of it.
#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/PlayerCar.h"
#include "player/CameraScript.h"
#include "player/FirstPersonController.h"
#include "state/AdvancedGameManager.h"
#include "state/CarInfoRandomizer.h"
#include "state/DrivingV2.h"

MEMBERS(Hearthforge::GameCanvas)
{
    FIELD(RccCamObj);
    FIELD(RccCanvasObj);
}

namespace Hearthforge {

void GameCanvas::EnterCar()
{
    SceneObject* car = CurrentSelectedCar.Get();
    CarController* controller = car ? car->Get<CarController>() : nullptr;
    if (!controller)
        return;
    if (AdvancedGameManager::Instance)
        AdvancedGameManager::Instance->CurrentMode = AdvancedGameManager::Mode::InCarSeller;
    if (FirstPersonController::Instance)
        FirstPersonController::Instance->SetEnabled(false);
    if (CameraScript::Instance)
        CameraScript::Instance->SetEnabled(false);
    if (CarInfoRandomizer* info = car->Get<CarInfoRandomizer>()) {
        info->PutCarOutOfSale();
        info->isInCar = true;
    }
    DrivingV2::Ensure(car);
    PlayerCar::Register(*controller);
}

}
