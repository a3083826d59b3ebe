#include "state/cars/CarSafetyWatchdog.h"

#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "packages/vehicle/CarTrailer.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarSafety.h"
#include "trading/ShowroomParkingSpots.h"

#include <string_view>

using Hearthforge::CarCustomization;
using Hearthforge::CarInfoRandomizer;

KIND(CarSafetyWatchdog, Component) {}

static constexpr float CheckInterval = 2; // seconds
static constexpr float FloatingGap = 3;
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

void CarSafetyWatchdog::OnStarted()
{
    StartRoutine(Watch());
}

Routine CarSafetyWatchdog::Watch()
{
    for (;;) {
        co_await Wait::Seconds(CheckInterval);
        if (ShowroomParkingSpots::instance)
            Guarded("CheckCars", [this] { CheckCars(); });
    }
}

void CarSafetyWatchdog::CheckCars()
{
    for (SceneObject* car : ShowroomParkingSpots::instance->GetOwnedCars())
        if (car->IsActive() && !car->Parent() && !car->Get<CarCustomization>()->isProgrammaticMove)
            CheckCar(*car);
}

void CarSafetyWatchdog::CheckCar(SceneObject& car)
{
    const bool wasSuspicious = std::erase(suspicious, Ref<SceneObject>(&car)) > 0;
    if (!CarSafety::IsInsideMap(car.Position())) {
        CarSafety::Report("OutOfMap", &car);
        ShowroomParkingSpots::instance->RecoverCar(car);
        return;
    }
    if (car.Get<CarInfoRandomizer>()->isInCar || IsTowed(car))
        return;
    const std::string_view reason = WhatIsWrongWith(car);
    if (reason.empty())
        return;
    if (!wasSuspicious) {
        suspicious.push_back(&car);
        return;
    }
    CarSafety::Report(reason, &car);
    if (CarSafety::TryPutOnGroundHere(car))
        car.Get<CarCustomization>()->SavePos();
    else
        ShowroomParkingSpots::instance->RecoverCar(car);
}
