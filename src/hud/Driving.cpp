// Into a car and out of it.
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "packages/traffic/TrafficManager.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/DrivingCamera.h"
#include "packages/vehicle/PlayerCar.h"
#include "player/CameraScript.h"
#include "player/FPSHandRotator.h"
#include "player/HeroPlayerScript.h"
#include "services/ServiceBay.h"
#include "startup/QorPlayerPref.h"
#include "state/AdvancedGameManager.h"
#include "state/Progress.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarParkedMode.h"
#include "state/cars/ComHeight.h"
#include "state/cars/DrivingV2.h"
#include "town/InsideDealershipCollider.h"
#include "town/JunkyardSpot.h"
#include "town/TowingScript.h"
#include "town/WorldMap.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/sound/GameAudio.h"
#include "ui/sound/GameSound.h"
#include "world/DealershipDoor.h"

MEMBERS(Hearthforge::GameCanvas)
{
    FIELD(RccCamObj);
    FIELD(RccCanvasObj);
    FIELD(carDoor);
    OPERATION(EnterCar);
    OPERATION(ExitCar);
}

namespace Hearthforge {

static constexpr std::string_view Wheel = "Wheel"; // suspends play

static bool IsRentedTruck(const SceneObject& car)
{
    return JunkyardSpot::instance && JunkyardSpot::instance->TowingTruck == &car &&
           !Progress::OwnsTowTruck.Exists();
}

static void ShowMarker(bool isShown)
{
    if (DealershipDoor::Instance)
        HudPart::Show(DealershipDoor::Instance->HudElementDealership, isShown);
}

void GameCanvas::EnterCar()
{
    SceneObject* car = CurrentSelectedCar.Get();
    CarController* controller = car ? car->Get<CarController>() : nullptr;
    if (!controller || ServiceBay::TellIfHeld(car))
        return;
    Hide_Warning();
    if (HeroPlayerScript::Instance)
        HeroPlayerScript::Instance->ForgetAim();
    GameAudio::Play(carDoor);
    SuspendPlay(Wheel, HudBehind::Map);
    if (AdvancedGameManager::Instance)
        HudPart::Show(AdvancedGameManager::Instance->CameraMain, false);
    HudPart::Show(RccCamObj, true);
    HudPart::Show(RccCanvasObj, true);
    controller->SetEnabled(true);
    if (Body* body = car->Get<Body>()) {
        body->SetKinematic(false);
        body->SetDrag(0.01f);
        body->SetAngularDrag(0.5f);
        body->SetLockedPosition(Vec3(0));
    }
    StartCar();

    CarInfoRandomizer* info = car->Get<CarInfoRandomizer>();
    if (info) {
        if (info->isOnSale && ShowroomParkingSpots::instance)
            ShowroomParkingSpots::instance->RemoveCar(*car);
        info->HideSale();
        info->isInCar = true;
    }
    if (const CarCustomization* custom = car->Get<CarCustomization>()) {
        HudPart::Show(custom->RealisticSoundObj, true);
        HudPart::Show(custom->DriverAvatar, true);
    }
    DrivingV2::Ensure(car);

    for (ServiceBay* bay : ServiceBay::All())
        bay->HideCountdown(); // of a job on another car
    if (RentTowingTruckEnabled && IsRentedTruck(*car))
        ShowProgress();

    HudPart::Show(HeroPlayer, false);
    ShowMarker(info && !ShowroomParkingSpots::IsAtYard(*car));
    if (InsideDealershipCollider::instance)
        InsideDealershipCollider::instance->isPlayerInside = false;
    if (WorldMap::instance)
        WorldMap::instance->SetTarget(*car);
    HudPart::Show(Panel_CarOptions, false);
    if (RccCamObj)
        SwitchPlayer(*RccCamObj);
}

static void Park(GameCanvas& hud, CarController& controller)
{
    SceneObject& car = controller.Object();
    GameAudio::Play(hud.carDoor);
    PlayerCar::Deregister();
    controller.SetEnabled(false);
    if (Body* body = car.Get<Body>())
        body->SetKinematic(true);
    CarCustomization* custom = car.Get<CarCustomization>();
    if (custom) {
        HudPart::Show(custom->RealisticSoundObj, false);
        HudPart::Show(custom->CarInterior, false);
        HudPart::Show(custom->CarExterior, true);
        HudPart::Show(custom->DriverAvatar, false);
        if (custom->isTowingCar)
            hud.DetachCarTowing();
        custom->SavePos();
    }
    if (CarInfoRandomizer* info = car.Get<CarInfoRandomizer>()) {
        info->ShowCarSaleTooltip();
        info->isInCar = false;
    }
    const float heading = Space::YawTowards(car.Forward());
    if (ShowroomParkingSpots::instance)
        ShowroomParkingSpots::instance->OnCarExited(car);
    // Only now, since the car may have turned round on its spot. He looks on to where he drove.
    if (custom && custom->AvatarExitPos && HeroPlayerScript::Instance)
        HeroPlayerScript::Instance->StandBeside(car, heading);
    if (IsRentedTruck(car))
        hud.HideProgress();
}

// Also when the car has gone from under him.
void GameCanvas::ExitCar()
{
    CarController* controller = CarController::ActivePlayerCar.Get();
    const bool isAtTheWheel = RccCamObj && RccCamObj->IsActiveItself();
    if (!controller && !isAtTheWheel)
        return;
    HudPart::Show(HeroPlayer, true);
    ResumePlay(Wheel);
    if (AdvancedGameManager::Instance)
        HudPart::Show(AdvancedGameManager::Instance->CameraMain, true);
    if (FPSHandRotator::Instance)
        FPSHandRotator::Instance->Switch_Hand(Hand_Type::Free);
    HudPart::Show(RccCamObj, false);
    HudPart::Show(RccCanvasObj, false);
    if (controller)
        Park(*this, *controller);
    if (WorldMap::instance && HeroPlayer)
        WorldMap::instance->SetTarget(*HeroPlayer);
    CurrentSelectedCar = {};
    ShowMarker(false);
    if (AdvancedGameManager::Instance && AdvancedGameManager::Instance->CameraMain)
        SwitchPlayer(*AdvancedGameManager::Instance->CameraMain);
}

void GameCanvas::StartCar()
{
    CarController* controller = CurrentSelectedCar ? CurrentSelectedCar->Get<CarController>() : nullptr;
    if (!controller)
        return;
    if (DrivingCamera* camera = RccCamObj ? RccCamObj->GetBelow<DrivingCamera>(true) : nullptr) {
        camera->mode = 0;
        camera->SetTarget(controller);
    }
    if (ComHeight* height = controller->centerOfMass ? controller->centerOfMass->Get<ComHeight>() : nullptr)
        height->ApplyComY();
    PlayerCar::Register(*controller, true, false);
    if (CarParkedMode* parking = controller->Get<CarParkedMode>())
        parking->Refresh();
    DelayStartEngine();
    controller->isSemiAutomatic = false;
    controller->isAutomatic = !QorPlayerPref::ShiftsByHand.Get();
}

void GameCanvas::DelayStartEngine()
{
    if (CarController* controller = CurrentSelectedCar ? CurrentSelectedCar->Get<CarController>() : nullptr)
        controller->StartEngine();
}

void GameCanvas::DelayShowCamera()
{
    DrivingCamera* camera = RccCamObj ? RccCamObj->GetBelow<DrivingCamera>(true) : nullptr;
    if (!camera)
        return;
    DrivingCamera::Active = camera;
    camera->SetTarget(CurrentSelectedCar ? CurrentSelectedCar->Get<CarController>() : nullptr);
}

void GameCanvas::SwitchPlayer(SceneObject& newPlayerCamera)
{
    if (TrafficManager::Instance)
        TrafficManager::Instance->activeCameras = {&newPlayerCamera};
}

}
