#include "town/TowingScript.h"

#include "engine/anim/Animator.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "meta/Deeds.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/PlayerCar.h"
#include "services/ServiceBay.h"
#include "state/Progress.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarSafety.h"
#include "town/RccTowedCar.h"
#include "trading/ShowroomParkingSpots.h"

#include <cmath>

KIND(Hearthforge::TowingScript, Component)
{
    FIELD(TowingCar);
    FIELD(towPoint);
    FIELD(hookHeightFromBottom);
    FIELD(hookInsetFromFront);
    FIELD(frontLift);
}

namespace Hearthforge {

Ref<TowingScript> TowingScript::instance;

static constexpr float SlowEnough = 2;  // km/h, to let a car go
static constexpr double SavesEvery = 3; // seconds

// --- what stands behind the truck --------------------------------------------------------------------------

bool TowingScript::IsDriven() const
{
    const CarController* driven = CarController::ActivePlayerCar.Get();
    return driven && TowingCar && &driven->Object() == TowingCar.Get();
}

// None out of a job.
static bool MayBeHooked(const SceneObject& car)
{
    const CarInfoRandomizer* info = car.Get<CarInfoRandomizer>();
    return info && info->isPurchased && !ServiceBay::Holding(&car);
}

void TowingScript::OnTriggerEntered(Collider& visitor)
{
    if (visitor.isTrigger || !visitor.Object().HasTag("MainCar") || isTowing ||
        (currentCar && MayBeHooked(*currentCar))) // a seller's car there doesn't keep his own off the hook
        return;
    currentCar = &visitor.Object();
    carDetected = true;
    wasReleased = false;
    Offer();
}

void TowingScript::OnTriggerLeft(Collider& visitor)
{
    if (visitor.isTrigger || &visitor.Object() != currentCar.Get())
        return;
    carDetected = wasReleased = false;
    if (!isTowing)
        currentCar = {};
    Offer();
}

void TowingScript::Offer()
{
    const GameCanvas* hud = GameCanvas::Instance.Get();
    if (!hud)
        return;
    const bool isDriven = IsDriven();
    HudPart::Show(hud->towingAttachButton, isDriven && !isTowing && carDetected && !wasReleased &&
                                               currentCar && MayBeHooked(*currentCar));
    HudPart::Show(hud->towingDetachButton,
                  isDriven && isTowing && std::abs(TowingCar->Get<CarController>()->Speed()) < SlowEnough);
}

// He may also get in with a car behind the truck already, even the one that he has just let go.
void TowingScript::OnCreated()
{
    instance = this;
    PlayerCar::OnRegistered.Add(this, [this](const Ref<CarController>&) { wasReleased = false; });
}

void TowingScript::OnFrame()
{
    if (isTowing && (!rig || !currentCar || !rig->IsAttached()))
        DetachCar();
    if (currentCar || isTowing)
        Offer();
    if (isTowing && Clock::GameTime() >= nextSave) { // a restart finds it about where it was
        nextSave = Clock::GameTime() + SavesEvery;
        currentCar->Get<CarCustomization>()->SavePos();
    }
}

// --- on the hook -------------------------------------------------------------------------------------------

void TowingScript::MoveCrane(const char* state) const
{
    const auto* truck = TowingCar ? TowingCar->Get<CarCustomization>().Get() : nullptr;
    if (Animator* crane = truck && truck->TowTruckCrane ? truck->TowTruckCrane->Get<Animator>() : nullptr)
        crane->Play(state);
}

static RccTowedCar::Hook HookOf(const TowingScript& truck)
{
    return {truck.hookHeightFromBottom, truck.hookInsetFromFront, truck.frontLift};
}

void TowingScript::StartTowing()
{
    if (!carDetected || !currentCar || !TowingCar || isTowing || !MayBeHooked(*currentCar))
        return;
    rig = RccTowedCar::Attach(*currentCar, *TowingCar, *towPoint, HookOf(*this));
    if (!rig)
        return;
    currentCar->Get<CarInfoRandomizer>()->HideSale();
    isTowing = true;
    hookedAt = currentCar->Position();
    MoveCrane("TowTruckCrane");
    Offer();
}

static bool Touches(const SceneObject& car, const SceneObject& truck)
{
    for (const Collider* own : car.Get<Body>()->Colliders())
        for (const Collider* met : truck.Get<Body>()->Colliders())
            if (!own->isTrigger && !met->isTrigger && Physics::PenetrationOf(*own, *met).isOverlapping)
                return true;
    return false;
}

// As if its driver had got out.
static void StandStill(SceneObject& car)
{
    if (CarController* controller = car.Get<CarController>())
        controller->SetEnabled(false);
    car.Get<Body>()->SetKinematic(true);
    car.Get<CarCustomization>()->SavePos();
    ShowroomParkingSpots::instance->OnCarExited(car);
}

// On its own wheels, and clear of the truck: what hangs on the hook may reach into it in a bend, and would
// throw it over as soon as they feel each other again.
static void SetDownBehind(const SceneObject& truck, SceneObject& car)
{
    constexpr float Step = 0.1f;
    constexpr int MostSteps = 25;
    CarSafety::TryPutOnGroundHere(car);
    for (int step = 0; step < MostSteps && Touches(car, truck); ++step)
        car.SetPosition(car.Position() - car.Forward() * Step);
    const Vec3 position = car.Position();
    const Quat rotation = car.Rotation();
    StandStill(car);
    if (Touches(car, truck)) // its parking spot is too near
        ShowroomParkingSpots::instance->MoveCarTo(car, position, rotation);
}

// Nobody rents a truck to whoever has one: what he brings somewhere with his own counts instead.
void TowingScript::CountTow() const
{
    constexpr float Somewhere = 50; // m
    if (Progress::OwnsTowTruck.Exists() && glm::distance(currentCar->Position(), hookedAt) > Somewhere)
        Deeds::Count(CountersV2::TowTruckRents);
}

void TowingScript::DetachCar()
{
    if (!isTowing)
        return;
    if (currentCar)
        CountTow();
    if (rig)
        rig->Release();
    if (currentCar && TowingCar)
        SetDownBehind(*TowingCar, *currentCar);
    rig = {};
    isTowing = false;
    wasReleased = true;
    if (!carDetected)
        currentCar = {};
    MoveCrane("TowTruckCraneBack");
    Offer();
}

void TowingScript::DetachIfTowing(const SceneObject& car)
{
    if (instance && instance->isTowing && (instance->currentCar == &car || instance->TowingCar == &car))
        instance->DetachCar();
}

SceneObject* TowingScript::LoadOf(const SceneObject& truck)
{
    const bool isLoaded = instance && instance->isTowing && instance->rig && instance->TowingCar == &truck;
    return isLoaded ? instance->currentCar.Get() : nullptr;
}

SceneObject* TowingScript::BroughtCar()
{
    const CarController* driven = CarController::ActivePlayerCar.Get();
    if (!driven)
        return nullptr;
    SceneObject& car = driven->Object();
    return ShowroomParkingSpots::IsEligible(car) ? &car : LoadOf(car);
}

void TowingScript::BringLoad()
{
    rig->HangBehind(*TowingCar, *towPoint, HookOf(*this));
}

}
