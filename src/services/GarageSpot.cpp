#include "services/GarageSpot.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarSafety.h"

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

static constexpr TimedJob::Terms tuning{
    .title = "Car Tuning..",
    .held = "carUnderTuning",
    .isUnderIt = &CarInfoRandomizer::isUnderTuning,
    .ShowButtons = &GameCanvas::Show_CarTuningInstantBtns,
    .HideButtons = &GameCanvas::Hide_CarTuningInstantBtns,
};

Ref<GarageSpot> GarageSpot::instance;

GarageSpot::GarageSpot() : TimedJob(tuning) {}

void GarageSpot::PlaceCarAtExit(SceneObject& car)
{
    if (CarExitSpot)
        CarSafety::SetDown(car, *CarExitSpot);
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
    Begin(*currentCar);
    Work();
}

void GarageSpot::OnDone(bool /*isEarly*/)
{
    GameCanvas& hud = *GameCanvas::Instance;
    hud.MoveGarageCarOutside();
    hud.Show_Warning_Not("Car Tuning Finished! You can pickup your car!", true);
}

}
