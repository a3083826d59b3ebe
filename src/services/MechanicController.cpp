#include "services/MechanicController.h"

#include "engine/anim/Animator.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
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
    FIELD(lowerLiftDelay);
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
    HudPart::Show(QuestionMark, false);
    IgnoreCar(car);
    CallLater(&MechanicController::WalkUnderCar, Lift()->liftSeconds);
}

void MechanicController::WalkUnderCar()
{
    repairTarget ? MoveTo(*repairTarget) : OnArrived();
}

void MechanicController::OnArrived()
{
    if (!IsUnderWay())
        return;
    StartRepairVisuals();
    Work();
}

void MechanicController::StartRepairVisuals()
{
    if (!animator)
        return;
    animator->SetBool("IsRepairing", true);
    animator->SetTrigger("Repair");
}

void MechanicController::StopRepairVisuals()
{
    if (animator)
        animator->SetBool("IsRepairing", false);
}

void MechanicController::OnDone(bool /*isEarly*/)
{
    CancelCalls(&MechanicController::WalkUnderCar);
    StopRepairVisuals();
    GoHome();
}

void MechanicController::GoHome()
{
    if (LiftStationSpot* lift = Lift())
        lift->CallLater(&LiftStationSpot::LiftDown, lowerLiftDelay);
    if (initialPos)
        MoveTo(*initialPos);
    HudPart::Show(QuestionMark, true);
}

float MechanicController::SecondsToFree() const
{
    return Lift() ? lowerLiftDelay + Lift()->liftSeconds : 0;
}

void MechanicController::OnFreed(SceneObject* car)
{
    IgnoreCar(nullptr);
    if (Body* body = car ? car->Get<Body>().Get() : nullptr)
        body->SetKinematic(true); // parked again
    if (CarInfoRandomizer* info = ServicePrices::Info(car)) {
        info->v2RepairSecondsPaid = 0;
        info->rustEnable = false; // a wreck no more
    }
    const std::string name = car ? NamesV2::Car(car->Get<CarCustomization>()->CarId) : "car";
    GameCanvas::Instance->Show_Warning_Not("Car Repair Finished! You can pickup your " + name + "!", true);
}

void MechanicController::IgnoreCar(SceneObject* car)
{
    const auto touch = [this](const Ref<SceneObject>& other, bool isIgnored) {
        const Body *own = Get<Body>(), *body = other ? other->Get<Body>().Get() : nullptr;
        if (own && body)
            Physics::IgnoreBody(*own, *body, isIgnored);
    };
    if (ignoredCar == car)
        return;
    touch(ignoredCar, false);
    ignoredCar = car;
    touch(ignoredCar, true);
}

}
