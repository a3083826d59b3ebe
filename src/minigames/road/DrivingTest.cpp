#include "minigames/road/DrivingTest.h"

#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "minigames/road/TurnSignals.h"
#include "minigames/road/Warnings.h"
#include "packages/vehicle/CarController.h"
#include "world/DayNightVisuals.h"

#include <algorithm>
#include <cmath>

KIND(DrivingTest, Component)
{
    FIELD(task);
    FIELD(limit);
}

static bool IsPlayersCar(const Collider& visitor)
{
    return CarController::ActivePlayerCar && &visitor.Object() == &CarController::ActivePlayerCar->Object();
}

void DrivingTest::OnTriggerEntered(Collider& visitor)
{
    if (!IsPlayersCar(visitor) || isDone)
        return;
    const Vec3 way = CarController::ActivePlayerCar->Object().Forward();
    if (task == DrivingTask::Stop && glm::dot(way, Object().Forward()) < 0)
        return; // he leaves the crossing
    isInside = true;
    hasCrashed = false;
    driven = CarController::ActivePlayerCar;
    cameFrom = Space::YawTowards(driven->Object().Forward());
    signalled = TurnSignals::Direction();
    driven->onCrashed.Add(this, [this](float) { hasCrashed = true; });
    slowest = fastest = std::abs(CarController::ActivePlayerCar->Speed());
}

void DrivingTest::OnFrame()
{
    if (!isInside)
        return;
    if (!CarController::ActivePlayerCar)
        return Leave(); // he has got out
    const float speed = std::abs(CarController::ActivePlayerCar->Speed());
    signalled = signalled != 0 ? signalled : TurnSignals::Direction();
    slowest = std::min(slowest, speed);
    fastest = std::max(fastest, speed);
}

void DrivingTest::OnTriggerLeft(Collider& visitor)
{
    if (isInside && IsPlayersCar(visitor) && Warnings::instance)
        Judge();
    Leave();
}

void DrivingTest::Leave()
{
    isInside = false;
    if (driven)
        driven->onCrashed.RemoveAllOf(this);
}

void DrivingTest::Judge()
{
    constexpr float Standing = 3, Dark = 0.5f;
    Warnings& hub = *Warnings::instance;
    switch (task) {
    case DrivingTask::Crosswalk:
        return Tell(hub.CrosswalkPopupComplete, hub.CrosswalkPopupFailed, fastest <= limit);
    case DrivingTask::Police:
        return Tell(hub.PoliceCheckupPopupComplete, hub.PoliceCheckupFailed, slowest <= Standing);
    case DrivingTask::Railroad:
        return Tell(hub.RailroadCheckupPopupComplete, hub.RailroadCheckupFailed, slowest <= Standing);
    case DrivingTask::Stop:
        return Tell(hub.StopPopupComplete, hub.StopPopupFailed, slowest <= Standing);
    case DrivingTask::SlowDown:
        return Tell(hub.SlowDownComplete, hub.SlowDownFailed, fastest <= limit);
    case DrivingTask::Construction:
        return Tell(hub.ConstructionPopupComplete, hub.ConstructionPopupFailed, fastest <= limit);
    case DrivingTask::Traffic:
        return Tell(hub.TrafficPopupComplete, hub.TrafficPopupFailed, !hasCrashed);
    case DrivingTask::Turning:
        return JudgeTurn();
    case DrivingTask::Rocks:
        if (!hub.RockTriggered)
            Tell(hub.RockPopupComplete, {}, true);
        return;
    case DrivingTask::Lights:
        if (DayNightVisuals::NightFactor > Dark && CarController::ActivePlayerCar->areLowBeamsOn)
            Tell(hub.LightsOnPopupPassed, {}, true);
        return;
    case DrivingTask::SeatBelt:
        isDone = true;
        return hub.CheckSeatBelt();
    }
}

void DrivingTest::JudgeTurn()
{
    constexpr float Bend = 45; // degrees
    Warnings& hub = *Warnings::instance;
    const float turned = Space::DeltaAngle(cameFrom, Space::YawTowards(driven->Object().Forward()));
    if (turned > Bend)
        Tell(hub.SignalRightPopupComplete, hub.SignalRightPopupFailed, signalled > 0);
    else if (turned < -Bend)
        Tell(hub.SignalLeftPopupComplete, hub.SignalLeftPopupFailed, signalled < 0);
}

void DrivingTest::Tell(const Ref<SceneObject>& passed, const Ref<SceneObject>& failed, bool hasPassed)
{
    isDone = hasPassed;
    if (hasPassed)
        Warnings::instance->Show(passed);
    else
        Warnings::instance->Remind(failed);
}
