#include "town/TruckPickupAnim.h"

#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "trading/ShowroomParkingSpots.h"

KIND(Hearthforge::TruckPickupAnim, Component) {}

// The truck can't be seen yet: the car is at the dealership at once.
void Hearthforge::TruckPickupAnim::Begin(SceneObject& car)
{
    if (ShowroomParkingSpots::instance)
        ShowroomParkingSpots::instance->ReturnCarToDealership(car);
    if (GameCanvas* hud = GameCanvas::Instance.Get()) {
        hud->Blink("DEALERSHIP");
        hud->CurrentSelectedCar = {};
        hud->ResetPlayerTouch();
        if (hud->towingProgress)
            hud->towingProgress->SetActive(false);
    }
    Object().Destroy();
}
