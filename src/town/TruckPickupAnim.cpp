#include "town/TruckPickupAnim.h"

#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "trading/ShowroomParkingSpots.h"

KIND(Hearthforge::TruckPickupAnim, Component)
{
    FIELD(CarPickupSpot);
    FIELD(TowingCar);
    OPERATION(SendCarToDealership);
}

// The truck can't be seen yet: the car is at the dealership at once.
void Hearthforge::TruckPickupAnim::Begin(SceneObject& car)
{
    currentCar = &car;
    SendCarToDealership();
}

void Hearthforge::TruckPickupAnim::SendCarToDealership()
{
    if (ShowroomParkingSpots::instance && currentCar)
        ShowroomParkingSpots::instance->ReturnCarToDealership(*currentCar);
    if (GameCanvas* hud = GameCanvas::Instance.Get()) {
        hud->Blink("DEALERSHIP");
        hud->CurrentSelectedCar = {};
        hud->ResetPlayerTouch();
        if (hud->towingProgress)
            hud->towingProgress->SetActive(false);
    }
    Object().Destroy();
}
