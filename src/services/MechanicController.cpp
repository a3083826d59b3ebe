/*
 * Leads a mechanic through one repair, by delayed calls, arrivals and the progress of the job.
 * Once the car has had time to rise he walks under it and works, changing places whenever a spell
 * of grinding ends. When the job is done he goes home and the lift is sent down; only when it is
 * down can the car be freed, shown off with its lamps on, and parked. His lift is looked up each
 * time by asking which one names him, so each step must cope with there being none.
 */
#include "services/MechanicController.h"

#include "engine/anim/Animator.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/text/Texts.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "packages/vehicle/CarController.h"
#include "services/CarMechanicScript.h"
#include "services/Gleam.h"
#include "services/HeldTool.h"
#include "services/LiftStationSpot.h"
#include "services/MechanicsTools.h"
#include "state/NamesV2.h"
#include "state/ServicePrices.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"

#include <algorithm>

KIND(Hearthforge::MechanicController, Hearthforge::ServiceWorker)
{
    FIELD(initialPos);
    FIELD(repairTarget);
    FIELD(secondTarget);
    FIELD(repairSeconds);
    FIELD(lowerLiftDelay);
    FIELD(QuestionMark);
    FIELD(lamp);
    FIELD(handLamp);
}

namespace Hearthforge {

static constexpr TimedJob::Terms repair{
    .title = "Car Repairing..",
    .held = "carUnderRepair",
    .isUnderIt = &CarInfoRandomizer::isUnderRepair,
    .ShowButtons = &GameCanvas::Show_CarRepairInstantBtns,
    .HideButtons = &GameCanvas::Hide_CarRepairInstantBtns,
};

static constexpr const char* Standing = "Idle Walk Run Blend";

MechanicController::MechanicController() : ServiceWorker(repair) {}

LiftStationSpot* MechanicController::Lift() const
{
    return LiftStationSpot::ForMechanic(&Object());
}

void MechanicController::StartRepairAt()
{
    LiftStationSpot* lift = Lift();
    SceneObject* car = lift ? lift->currentCar.Get() : nullptr;
    if (!car)
        return;
    // JobTotal hands out this value, so it must be right before the job begins.
    repairSeconds = ServicePrices::RepairSeconds(car);
    Begin(*car);
    HudPart::Show(QuestionMark, false);
    // Otherwise he would bump into the car above him; OnFreed ends this.
    IgnoreCar(car);
    Act("Wait");
    if (CarMechanicScript* talk = Get<CarMechanicScript>())
        talk->TurnTowards(car->Position());
    // The wait is the time of the lift's whole way up. OnDone cancels this call if the job ends
    // sooner.
    CallLater(&MechanicController::WalkUnderCar, lift->liftSeconds);
}

void MechanicController::WalkUnderCar()
{
    Act(Standing);
    HudPart::Show(lamp, false);
    isAtSecond = false;
    // Without a place to go to he starts to work where he stands.
    repairTarget ? MoveTo(*repairTarget) : OnArrived();
}

void MechanicController::OnArrived()
{
    // Both walks end here: with a job under way he is at the car, without one he is back at his
    // post and only the lamp there goes on.
    HudPart::Show(IsUnderWay() ? handLamp : lamp, true);
    if (!IsUnderWay())
        return;
    StartRepairVisuals();
    Work();
}

// --- what one sees of it -----------------------------------------------------------------------------------

void MechanicController::Act(const char* state)
{
    if (animator)
        animator->CrossFade(state, 0.3f);
}

void MechanicController::StartRepairVisuals()
{
    if (HeldTool* tool = Get<HeldTool>())
        tool->SetHeld(true);
    if (!animator)
        return;
    animator->SetBool("IsRepairing", true);
    animator->SetTrigger("Repair");
}

void MechanicController::OnWorked(float /*part*/)
{
    const HeldTool* held = Get<HeldTool>();
    const MechanicsTools* tools = held && held->Tool() ? held->Tool()->Get<MechanicsTools>().Get() : nullptr;
    if (!animator || !tools)
        return;
    // True just in the call in which grinding stops. The exchange stores the new state before the
    // right side reads it: from true to false gives true, and from false to false gives false.
    const bool hasGround = std::exchange(isGrinding, tools->IsGrinding()) && !isGrinding;
    animator->SetBool("IsGrinding", isGrinding);
    constexpr float WorthTheWay = 5; // seconds
    // With 5 seconds or less to go he stays, as he would hardly arrive before the end.
    if (hasGround && secondTarget && JobRemaining > WorthTheWay)
        GoOn();
}

// There is more to do than in one place.
void MechanicController::GoOn()
{
    // The tool is put away for the walk; OnArrived takes it out again at the other place.
    StopRepairVisuals();
    isAtSecond = !isAtSecond;
    MoveTo(isAtSecond ? *secondTarget : *repairTarget);
}

void MechanicController::StopRepairVisuals()
{
    if (HeldTool* tool = Get<HeldTool>())
        tool->SetHeld(false);
    if (!animator)
        return;
    animator->SetBool("IsGrinding", false);
    animator->SetBool("IsRepairing", false);
}

// --- the end of it -----------------------------------------------------------------------------------------

void MechanicController::OnDone(bool /*isEarly*/)
{
    // If the job ends while he still waits for the lift, he would otherwise set out under the car
    // after being sent home.
    CancelCalls(&MechanicController::WalkUnderCar);
    if (CarInfoRandomizer* car = ServicePrices::Info(HeldCar()))
        car->isUnderRepair = false; // now one sees that it is whole
    HudPart::Show(handLamp, false);
    StopRepairVisuals();
    GoHome();
}

void MechanicController::GoHome()
{
    // The later of the two counts: with 2.6 s still to rise the lift waits 2.6 s, and at the top
    // it waits the default 1.5 s. Turning sooner would cut off the way up.
    if (LiftStationSpot* lift = Lift()) // which may still be on its way up
        lift->CallLater(&LiftStationSpot::LiftDown, std::max(lowerLiftDelay, lift->SecondsToTop()));
    if (initialPos)
        MoveTo(*initialPos);
    HudPart::Show(QuestionMark, true);
}

float MechanicController::SecondsToFree() const
{
    // With the defaults 1.5 + 3.5 = 5 s. Somebody beneath the lift can make it longer, so
    // CanBeFreed asks the lift itself.
    return Lift() ? lowerLiftDelay + Lift()->liftSeconds : 0;
}

bool MechanicController::CanBeFreed() const
{
    return !Lift() || Lift()->IsDown();
}

void MechanicController::OnFreed(SceneObject* car)
{
    IgnoreCar(nullptr);
    // Only a car that is still on this lift is straightened; one that has gone elsewhere mustn't
    // be moved to the spot.
    if (const LiftStationSpot* lift = Lift(); car && lift && lift->currentCar == car)
        lift->SetStraight(*car);
    Act("Celebrate3");
    if (CarInfoRandomizer* info = ServicePrices::Info(car)) {
        info->EndRepair();
        ShowOff(*car);
    }
    const std::string name = car ? NamesV2::Car(car->Get<CarCustomization>()->CarId) : "car";
    GameCanvas::Instance->Show_Warning_Not(
        Texts::Fill(Texts::GetOrTerm("Car Repair Finished! You can pickup your {0}!"), name), true);
}

void MechanicController::ShowOff(SceneObject& car)
{
    constexpr float Seconds = 2.5f;
    shownCar = &car;
    if (CarController* controller = car.Get<CarController>()) {
        // Set before the controller is enabled, which is wanted here for the lamps and not for
        // driving.
        controller->canControl = false;
        controller->SetEnabled(true);
        controller->areLowBeamsOn = true;
    }
    Gleam::On(car);
    CallLater(&MechanicController::ParkCar, Seconds);
}

// Unless somebody has got in.
void MechanicController::ParkCar()
{
    // He says so even if the car has gone or somebody sits in it, hence before the checks.
    if (CarMechanicScript* talk = Get<CarMechanicScript>())
        talk->TellThatItIsDone();
    const SceneObject* car = shownCar.Get();
    // For a driver the controller must stay enabled and the body free to move.
    if (!car || car->Get<CarInfoRandomizer>()->isInCar)
        return;
    if (CarController* controller = car->Get<CarController>()) {
        controller->areLowBeamsOn = false;
        controller->SetEnabled(false);
    }
    if (Body* body = car->Get<Body>())
        body->SetKinematic(true);
}

void MechanicController::IgnoreCar(SceneObject* car)
{
    const auto touch = [this](const Ref<SceneObject>& other, bool isIgnored) {
        const Body *own = Get<Body>(), *body = other ? other->Get<Body>().Get() : nullptr;
        // Either may lack a body, and a car may be gone by now; then there is nothing to switch.
        if (own && body)
            Physics::IgnoreBody(*own, *body, isIgnored);
    };
    if (ignoredCar == car)
        return;
    // The old car is felt again before the new one is ignored, so he never ignores more than one.
    touch(ignoredCar, false);
    ignoredCar = car;
    touch(ignoredCar, true);
}

}
