#include "minigames/MiniGameSpot.h"

#include "engine/core/Members.h"
#include "minigames/MiniGame.h"
#include "minigames/MiniGameKeys.h"
#include "packages/vehicle/CarController.h"
#include "player/HeroPlayerScript.h"
#include "startup/QorPlayerPref.h"
#include "state/SessionStateV2.h"
#include "state/cars/CarCustomization.h"
#include "trading/ShowroomParkingSpots.h"
#include "world/DayNightManager.h"
#include "world/DealershipDoor.h"

KIND(MiniGameSpot, LockedSpot) {}

using Hearthforge::HeroPlayerScript;

Ref<MiniGameSpot> MiniGameSpot::visited;

void MiniGameSpot::OnStarted()
{
    QorPlayerPref::CurrentGameplayType.Set(GameplayType::Dealership); // whatever he comes from
    LockedSpot::OnStarted();
    BringBack();
    MiniGame::GiveBack();
}

// The town was loaded anew, with its doors shut; for him it is the same day.
static Routine OpenOfficeAgain()
{
    co_await Wait::Until([] {
        return DealershipDoor::Instance && ShowroomParkingSpots::instance &&
               ShowroomParkingSpots::instance->HasSpawnedCars();
    });
    const DayNightManager* clock = DayNightManager::Instance.Get();
    if (!ShowroomParkingSpots::instance->DealershipOpen && clock && !clock->isDark)
        DealershipDoor::OpenAgain();
}

void MiniGameSpot::BringBack()
{
    const SceneObject* place = ReturnPlace();
    if (!place || ReturnKey().Get() != 1 || !HeroPlayerScript::Instance)
        return;
    ReturnKey().Set(0);
    SessionStateV2::ForgetPlace();
    HeroPlayerScript::Instance->StandAt(*place);
    if (MiniGameKeys::IsOfficeOpen.Get())
        StartRoutine(OpenOfficeAgain());
}

// Also in a truck that pulls a car.
static void StopDriver()
{
    if (CarController* car = CarController::ActivePlayerCar.Get())
        car->Halt();
}

void MiniGameSpot::Answer()
{
    StopDriver();
    visited = this;
    if (IsUnlocked())
        Entry().SetActive(true);
    else
        ShowLock();
}

void MiniGameSpot::ParkOutside()
{
    CarController* car = CarController::ActivePlayerCar.Get();
    const SceneObject* place = visited ? visited->ReturnPlace() : nullptr;
    if (!car || !place)
        return;
    // Where he sees it when he is back. Those of earlier visits may still stand there.
    constexpr float Height = 0.6f;
    for (const Vec2& aside : {Vec2(3, 2.5f), {-3, 2.5f}, {-6, -6}, {0, -6}, {-6, -12}, {0, -12}}) {
        car->Object().SetPositionAndRotation(place->PointToWorld({aside.x, Height, aside.y}),
                                             place->Rotation());
        if (!ShowroomParkingSpots::instance->OverlapsAnotherCar(car->Object()))
            break;
    }
    if (Hearthforge::CarCustomization* record = car->Get<Hearthforge::CarCustomization>())
        record->SavePos(false);
}

// He comes on foot or at the wheel.
bool MiniGameSpot::IsVisitor(const SceneObject& who) const
{
    return who.HasTag("MainCar") || LockedSpot::IsVisitor(who);
}

bool MiniGameSpot::HasGone() const
{
    return !CarController::ActivePlayerCar && LockedSpot::HasGone();
}
