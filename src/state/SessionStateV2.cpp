#include "state/SessionStateV2.h"

#include "base/NumberText.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/physics/CharacterMover.h"
#include "engine/prefs/Prefs.h"
#include "hud/GameCanvas.h"
#include "meta/TutorialV2.h"
#include "player/CameraScript.h"
#include "player/FirstPersonController.h"
#include "player/HeroPlayerScript.h"
#include "state/AdvancedGameManager.h"
#include "state/Ground.h"
#include "state/Progress.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarSafety.h"
#include "trading/ShowroomParkingSpots.h"
#include "world/DayNightManager.h"
#include "world/DealershipDoor.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <optional>
#include <ranges>

using namespace Hearthforge;

KIND(SessionStateV2, Component) {}

static constexpr std::string_view PoseKey = "v2_session_pose"; // x|y|z|yaw
static constexpr std::string_view CarKey = "v2_session_car";   // empty on foot
static constexpr double SecondsBetweenSaves = 5;
static constexpr double SecondsToWaitForCar = 15; // the player's cars come one after the other

static std::vector<float> StoredPose() // empty when it isn't one
{
    std::vector<float> pose;
    const std::string text = Prefs::GetText(PoseKey);
    for (const auto part : std::views::split(text, '|')) {
        const std::optional<double> number = TextToNumber({part.begin(), part.end()});
        if (!number || !std::isfinite(float(*number)))
            return {};
        pose.push_back(float(*number));
    }
    return pose.size() == 4 ? pose : std::vector<float>();
}

static std::optional<Vec3> GroundAt(const Vec3& point)
{
    return Ground::Below(point + Vec3(0, 1.5f, 0), 6, Ground::Of::WhatStandsStill);
}

static CarInfoRandomizer* DrivenCar()
{
    const std::vector<CarInfoRandomizer*> cars = Find::All<CarInfoRandomizer>();
    const auto driven =
        std::ranges::find_if(cars, [](const auto* car) { return car->isInCar && car->isPurchased; });
    return driven == cars.end() ? nullptr : *driven;
}

static bool IsOnFootAndFree()
{
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    const FirstPersonController* walker = FirstPersonController::Instance.Get();
    const AdvancedGameManager* manager = AdvancedGameManager::Instance.Get();
    return hero && hero->Object().IsActive() && walker && walker->IsEnabled() &&
           (!manager || manager->CurrentMode == AdvancedGameManager::Mode::Free) &&
           GroundAt(hero->Object().Position());
}

static void StorePlaceOnFoot()
{
    const SceneObject& hero = HeroPlayerScript::Instance->Object();
    const Vec3 at = hero.Position();
    const CameraScript* eyes = CameraScript::Instance.Get();
    const float yaw = eyes ? eyes->h : Space::ToEuler(hero.Rotation()).y;
    Prefs::SetText(PoseKey, fmt::format("{}|{}|{}|{}", NumberToText(at.x), NumberToText(at.y),
                                        NumberToText(at.z), NumberToText(yaw)));
    Prefs::SetText(CarKey, "");
}

void SessionStateV2::Ensure()
{
    if (!Find::First<SessionStateV2>())
        SceneObject::Create("SessionStateV2")->Add<SessionStateV2>();
}

void SessionStateV2::ForgetPlace()
{
    Prefs::SetText(PoseKey, "");
    Prefs::SetText(CarKey, "");
}

void SessionStateV2::HasArrived()
{
    if (Find::First<SessionStateV2>() && HeroPlayerScript::Instance)
        StorePlaceOnFoot();
}

void SessionStateV2::OnStarted()
{
    StartRoutine(Restore());
}

Routine SessionStateV2::Restore()
{
    co_await Wait::Frame();
    BackOnFoot();
    if (std::string carId = Prefs::GetText(CarKey); !carId.empty())
        co_await BackInCar(std::move(carId));
    if (DealershipDoor::Instance && ShowroomParkingSpots::instance &&
        !ShowroomParkingSpots::instance->DealershipOpen)
        DealershipDoor::Instance->TryMovePlayerOut("load", false); // its door is shut again
    restored = true;
    nextSave = Clock::UnscaledTime() + SecondsBetweenSaves;
}

void SessionStateV2::BackOnFoot()
{
    const std::vector<float> pose = StoredPose();
    HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    if (pose.empty() || !hero)
        return;
    if (const std::optional<Vec3> feet = GroundAt({pose[0], pose[1], pose[2]}))
        hero->StandAt(*feet, pose[3]);
}

static CarCustomization* FindOwned(const std::string& carId)
{
    for (CarCustomization* car : Find::All<CarCustomization>())
        if (car->CarPrefId == carId)
            if (const CarInfoRandomizer* info = car->Get<CarInfoRandomizer>(); info && info->isPurchased)
                return car;
    return nullptr;
}

Routine SessionStateV2::BackInCar(std::string carId)
{
    const double giveUp = Clock::UnscaledTime() + SecondsToWaitForCar;
    Ref<CarCustomization> found;
    while (!(found = FindOwned(carId)) && Clock::UnscaledTime() < giveUp)
        co_await Wait::Frame();
    if (!found)
        co_return;
    co_await Wait::Frame();
    GameCanvas* hud = GameCanvas::Instance.Get();
    if (!found || !hud || DrivenCar()) // he may have taken another meanwhile
        co_return;
    SceneObject& car = found->Object();
    HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    if (const std::optional<Vec3> feet = GroundAt(car.Position() - car.Right() * 2.0f); feet && hero)
        hero->StandAt(*feet, Space::ToEuler(car.Rotation()).y);
    hud->CurrentSelectedCar = &car;
    hud->CurrentCarPanelStats = &car;
    hud->EnterCar();
    TutorialV2::GoOnDriving(car);
}

void SessionStateV2::OnFrame()
{
    if (!restored || Clock::UnscaledTime() < nextSave)
        return;
    nextSave = Clock::UnscaledTime() + SecondsBetweenSaves;
    Capture();
}

void SessionStateV2::Capture()
{
    if (!restored || !GameCanvas::Instance)
        return;
    if (const CarInfoRandomizer* driven = DrivenCar()) {
        CarCustomization* car = driven->Get<CarCustomization>();
        if (car && CarSafety::IsSafeToSave(car->Object())) {
            car->SavePos(false);
            Prefs::SetText(CarKey, car->CarPrefId);
        }
    } else if (IsOnFootAndFree()) {
        StorePlaceOnFoot();
    }
    if (const DayNightManager* clock = DayNightManager::Instance.Get()) {
        Progress::DayTime.Set(clock->time);
        Progress::Day.Set(clock->day);
    }
    Prefs::Save();
}
