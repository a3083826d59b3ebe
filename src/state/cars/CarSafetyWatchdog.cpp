#include "state/cars/CarSafetyWatchdog.h"

#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/text/Texts.h"
#include "hud/GameCanvas.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/CarTrailer.h"
#include "services/ServiceBay.h"
#include "state/EconomyService.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarSafety.h"
#include "town/JunkyardSpot.h"
#include "town/TowingScript.h"
#include "trading/ShowroomParkingSpots.h"

#include <string_view>

using Hearthforge::CarCustomization;
using Hearthforge::GameCanvas;
using Hearthforge::JunkyardSpot;

KIND(CarSafetyWatchdog, Component) {}

static constexpr float CheckInterval = 2; // seconds
static constexpr float FloatingGap = 0.5f;
static constexpr float FlippedTilt = 70; // degrees
static constexpr float SlowestRoll = 0.5f;

static bool IsTowed(const SceneObject& car)
{
    const CarTrailer* hook = car.Get<CarTrailer>();
    return hook && hook->Truck();
}

// Empty when nothing is.
static std::string_view WhatIsWrongWith(const SceneObject& car)
{
    const Body* body = car.Get<Body>();
    const bool isParked = body && body->IsKinematic();
    if (isParked && !CarSafety::TryFindGround(CarSafety::Bottom(car, car.Position()), FloatingGap))
        return "Floating";
    const bool isRolling = body && !isParked && glm::length(body->Velocity()) >= SlowestRoll;
    return CarSafety::IsUpright(car, FlippedTilt) || isRolling ? "" : "Flipped";
}

// Out of the world. Nobody looks for a car that nobody owns, but without its truck the scrapyard would have
// none to rent out.
static void FetchOrTakeAway(SceneObject& car)
{
    CarSafety::Report("OutOfMap", &car);
    Hearthforge::TowingScript::DetachIfTowing(car);
    if (ShowroomParkingSpots::IsDriven(car) && GameCanvas::Instance) {
        GameCanvas::Instance->Blink(Texts::Get("DEALERSHIP", "DEALERSHIP"));
        GameCanvas::Instance->Show_Warning_Not("Your car was fetched back to town.", true);
    }
    if (ShowroomParkingSpots::IsEligible(car) || ShowroomParkingSpots::IsDriven(car))
        ShowroomParkingSpots::instance->RecoverCar(car);
    else if (JunkyardSpot::instance && JunkyardSpot::instance->TowingTruck == &car)
        JunkyardSpot::instance->BringTruckBack();
    else
        car.Destroy();
}

void CarSafetyWatchdog::OnStarted()
{
    StartRoutine(Watch());
    StartRoutine(WatchDriver());
}

// Into the sea, which has no floor: he sees no more of it than the water closing over him.
Routine CarSafetyWatchdog::WatchDriver()
{
    for (;;) {
        co_await Wait::Seconds(0.1f);
        const CarController* driven = CarController::ActivePlayerCar.Get();
        if (!driven || !ShowroomParkingSpots::instance || !ShowroomParkingSpots::IsDriven(driven->Object()) ||
            !CarSafety::IsBelowAllGround(driven->Object().Position()))
            continue;
        Guarded("FetchDriver", [driven] { FetchOrTakeAway(driven->Object()); });
    }
}

// A restart finds it where he drove it. In the second economy SessionStateV2 sees to that, and to him.
void CarSafetyWatchdog::KeepDrivenCar()
{
    const CarController* driven = EconomyService::IsV2() ? nullptr : CarController::ActivePlayerCar.Get();
    if (driven && ShowroomParkingSpots::IsEligible(driven->Object()))
        driven->Get<CarCustomization>()->SavePos();
}

Routine CarSafetyWatchdog::Watch()
{
    constexpr size_t CarsAFrame = 8;
    for (;;) {
        co_await Wait::Seconds(CheckInterval);
        KeepDrivenCar();
        std::vector<Ref<SceneObject>> cars;
        for (const CarCustomization* custom : Find::All<CarCustomization>())
            cars.push_back(&custom->Object());
        for (size_t i = 0; i < cars.size(); ++i) {
            if (i > 0 && i % CarsAFrame == 0)
                co_await Wait::Frame();
            if (SceneObject* car = cars[i].Get(); car && ShowroomParkingSpots::instance)
                Guarded("CheckCar", [this, car] { CheckCar(*car); });
        }
    }
}

void CarSafetyWatchdog::CheckCar(SceneObject& car)
{
    if (!car.IsActive() || car.Parent() || car.Get<CarCustomization>()->isProgrammaticMove)
        return;
    const bool wasSuspicious = std::erase(suspicious, Ref<SceneObject>(&car)) > 0;
    if (!CarSafety::IsInsideMap(car.Position()))
        return FetchOrTakeAway(car);
    if (!ShowroomParkingSpots::IsEligible(car) || ShowroomParkingSpots::IsDriven(car) || IsTowed(car) ||
        Hearthforge::ServiceBay::Holding(&car)) // it may be on the lift
        return;
    const std::string_view reason = WhatIsWrongWith(car);
    if (reason.empty())
        return;
    if (!wasSuspicious) {
        suspicious.push_back(&car);
        return;
    }
    CarSafety::Report(reason, &car);
    if (CarSafety::TryPutOnGroundHere(car) && !ShowroomParkingSpots::instance->OverlapsAnotherCar(car))
        car.Get<CarCustomization>()->SavePos();
    else
        ShowroomParkingSpots::instance->RecoverCar(car);
}
