#include "services/GarageSpot.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"

KIND(Hearthforge::GarageSpot, Hearthforge::ServiceBay)
{
    FIELD(UnlockLevel);
    FIELD(LockedCanvas);
    FIELD(GarageDoor);
    FIELD(levelToUnlockTxt);
    FIELD(CarGarageSpot);
    FIELD(CarExitSpot);
    FIELD(GarageOccupiedSpot);
}

namespace Hearthforge {

Ref<GarageSpot> GarageSpot::instance;

void GarageSpot::PlaceCarAtExit(SceneObject& car)
{
    if (CarExitSpot)
        car.SetPositionAndRotation(CarExitSpot->Position(), CarExitSpot->Rotation());
}

void GarageSpot::CalculateRepairTime()
{
    static constexpr int32_t SecondsForEachPart = 30;
    if (const CarInfoRandomizer* car = ServicePrices::Info(currentCar.Get()))
        tuningSeconds = float(car->TuningsCount * SecondsForEachPart);
}

void GarageSpot::StartTuning()
{
    CalculateRepairTime();
    Begin(currentCar.Get());
}

void GarageSpot::OnJobDone()
{
    GameCanvas& hud = *GameCanvas::Instance;
    hud.Hide_CarTuningInstantBtns();
    hud.MoveGarageCarOutside();
    hud.Show_Warning_Not("Car Tuning Finished! You can pickup your car!", true);
}

}
