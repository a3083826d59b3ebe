#include "services/MechanicController.h"

#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "services/LiftStationSpot.h"
#include "state/NamesV2.h"
#include "state/ServicePrices.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"

KIND(Hearthforge::MechanicController, Hearthforge::ServiceWorker)
{
    FIELD(initialPos);
    FIELD(repairTarget);
    FIELD(repairSeconds);
    FIELD(QuestionMark);
}

namespace Hearthforge {

static constexpr TimedJob::Terms repair{
    .title = "Car Repairing..",
    .held = "carUnderRepair",
    .isUnderIt = &CarInfoRandomizer::isUnderRepair,
    .ShowButtons = &GameCanvas::Show_CarRepairInstantBtns,
    .HideButtons = &GameCanvas::Hide_CarRepairInstantBtns,
};

MechanicController::MechanicController() : ServiceWorker(repair) {}

LiftStationSpot* MechanicController::Lift() const
{
    return LiftStationSpot::ForMechanic(&Object());
}

void MechanicController::StartRepairAt()
{
    SceneObject* car = Lift() ? Lift()->currentCar.Get() : nullptr;
    if (!car)
        return;
    repairSeconds = ServicePrices::RepairSeconds(car);
    Begin(*car);
    Work();
}

void MechanicController::OnDone(bool /*isEarly*/)
{
    if (LiftStationSpot* lift = Lift())
        lift->CallLater(&LiftStationSpot::LiftDown, lowerLiftDelay);
}

float MechanicController::SecondsToFree() const
{
    return Lift() ? lowerLiftDelay + Lift()->liftSeconds : 0;
}

void MechanicController::OnFreed(SceneObject* car)
{
    if (CarInfoRandomizer* info = ServicePrices::Info(car))
        info->v2RepairSecondsPaid = 0;
    const std::string name = car ? NamesV2::Car(car->Get<CarCustomization>()->CarId) : "car";
    GameCanvas::Instance->Show_Warning_Not("Car Repair Finished! You can pickup your " + name + "!", true);
}

}
