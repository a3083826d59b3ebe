#include "minigames/MiniGameSpot.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "engine/prefs/Prefs.h"
#include "minigames/MiniGame.h"
#include "packages/vehicle/CarController.h"
#include "player/HeroPlayerScript.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/QorPlayerPref.h"
#include "state/Progress.h"
#include "state/SessionStateV2.h"
#include "state/cars/CarCustomization.h"
#include "town/UnlockSpots.h"
#include "ui/panels/PopupQueue.h"

KIND(MiniGameSpot, Component)
{
    FIELD(UnlockLevel);
}

using Hearthforge::HeroPlayerScript;

Ref<MiniGameSpot> MiniGameSpot::visited;

static constexpr double Awake = 1; // seconds; who is here by then was here when the game began

static bool IsVisitor(const SceneObject& who)
{
    return who.HasTag("MainCar") || who.HasTag("Player");
}

bool MiniGameSpot::IsUnlocked() const
{
    const Lock* lock = GetLock();
    return !lock || lock->isOpen.Exists() || Progress::Level() >= UnlockLevel;
}

void MiniGameSpot::OnStarted()
{
    begunAt = Clock::GameTime();
    QorPlayerPref::CurrentGameplayType.Set(GameplayType::Dealership); // whatever he comes from
    CheckStatus();
    BringBack();
    MiniGame::GiveBack();
}

void MiniGameSpot::CheckStatus()
{
    const Lock* lock = GetLock();
    if (!lock || !IsThere() || !IsUnlocked() || lock->isOpen.Exists())
        return;
    lock->isOpen.Set(1);
    Prefs::Save();
    Telemetry::FeatureUnlocked(lock->feature, "level", 0);
    PopupQueue::Show(lock->news);
}

void MiniGameSpot::BringBack() const
{
    const SceneObject* place = ReturnPlace();
    if (!place || ReturnKey().Get() != 1 || !HeroPlayerScript::Instance)
        return;
    ReturnKey().Set(0);
    SessionStateV2::ForgetPlace();
    HeroPlayerScript::Instance->StandAt(*place);
}

// Also in a truck that pulls a car.
static void StopDriver()
{
    if (CarController* car = CarController::ActivePlayerCar.Get())
        car->Halt();
}

void MiniGameSpot::Open() const
{
    StopDriver();
    Entry().SetActive(true);
}

void MiniGameSpot::OnTriggerEntered(Collider& visitor)
{
    SceneObject& who = visitor.Object();
    if (!hasExited || !IsVisitor(who))
        return;
    hasExited = false;
    if (Clock::GameTime() - begunAt < Awake)
        return;
    StopDriver();
    visited = this;
    if (IsUnlocked())
        Open();
    else
        UnlockSpots::Show(GetLock()->type, UnlockLevel);
}

void MiniGameSpot::ParkOutside()
{
    const Vec3 aside(3, 0.6f, 2.5f); // where he sees it when he is back
    CarController* car = CarController::ActivePlayerCar.Get();
    const SceneObject* place = visited ? visited->ReturnPlace() : nullptr;
    if (!car || !place)
        return;
    car->Object().SetPositionAndRotation(place->PointToWorld(aside), place->Rotation());
    if (Hearthforge::CarCustomization* record = car->Get<Hearthforge::CarCustomization>())
        record->SavePos(false);
}

void MiniGameSpot::OnFrame()
{
    hasExited = hasExited || (!CarController::ActivePlayerCar && HeroPlayerScript::IsFarFrom(*this));
}

void MiniGameSpot::OnTriggerLeft(Collider& visitor)
{
    if (IsVisitor(visitor.Object()))
        hasExited = true;
}
