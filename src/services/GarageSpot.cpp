#include "services/GarageSpot.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"

KIND(Hearthforge::GarageSpot, Component)
{
    FIELD(currentCar);
    FIELD(UnlockLevel);
    FIELD(LockedCanvas);
    FIELD(GarageDoor);
    FIELD(levelToUnlockTxt);
    FIELD(CarGarageSpot);
    FIELD(CarExitSpot);
    FIELD(GarageOccupiedSpot);
}

Ref<Hearthforge::GarageSpot> Hearthforge::GarageSpot::instance;

void Hearthforge::GarageSpot::PlaceCarAtExit(SceneObject& car)
{
    if (CarExitSpot)
        car.SetPositionAndRotation(CarExitSpot->Position(), CarExitSpot->Rotation());
}

void Hearthforge::GarageSpot::ForceGoHome()
{
    stopShowingCountdown = true;
    if (GameCanvas::Instance)
        GameCanvas::Instance->MoveGarageCarOutside();
}

void Hearthforge::GarageSpot::CalculateRepairTime() {}

void Hearthforge::GarageSpot::CheckStatus() {}
