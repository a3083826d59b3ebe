#include "minigames/drift/DriftController.h"

#include "engine/content/RecordAsset.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "minigames/drift/DriftSettings.h"
#include "minigames/drift/DriftUI.h"
#include "packages/vehicle/CarController.h"

#include <algorithm>
#include <cmath>

RECORD(DriftMessage)
{
    FIELD(message);
    FIELD(points);
}
RECORD(DriftSettings)
{
    FIELD(minSpeed);
    FIELD(minAngle);
    FIELD(pointsPerSecond);
    FIELD(completeWaitTime);
    FIELD(failCollisionForce);
    FIELD(failSpeed);
    FIELD(multiplierIncreaseRate);
    FIELD(multiplierDecreaseRate);
    FIELD(multiplierIncrementValue);
    FIELD(maxMultiplierValue);
    FIELD(messages);
}
static const RecordAsset<DriftSettings> asset("DriftSettings");

KIND(DriftController, Component)
{
    FIELD(settings);
}

Event<DriftController::Self> DriftController::OnDriftStart, DriftController::OnDriftEnd,
    DriftController::OnMultiplierReached;
Event<DriftController::Self, int32_t> DriftController::OnDriftComplete, DriftController::OnDriftFail;
Event<DriftController::Self, std::string> DriftController::OnDriftMessage;

void DriftController::FindCar()
{
    if (Car || !CarController::ActivePlayerCar)
        return;
    Car = CarController::ActivePlayerCar;
    Car->onCrashed.Add(this, [this](float force) {
        if (settings && force >= settings->failCollisionForce)
            Fail();
    });
    if (DriftUI* display = Find::First<DriftUI>())
        display->Bind(Car.Get(), this);
}

void DriftController::OnDestroyed()
{
    if (Car)
        Car->onCrashed.RemoveAllOf(this);
}

void DriftController::OnFrame()
{
    if (!Car || !settings)
        return FindCar();
    IsDrifting = TestDrift();
    if (IsDrifting)
        Slide();
    else if (HasDriftStarted)
        Wait();
    MultiplierProgress = nextMultiply;
    CompleteProgress = completeCountdown / settings->completeWaitTime;
}

bool DriftController::TestDrift()
{
    const Body* body = Car->Get<Body>();
    if (!body || Clock::GameTime() < failedUntil)
        return false;
    const Vec3 velocity = body->Velocity();
    const float speed = glm::length(velocity);
    if (speed * 3.6f < settings->minSpeed)
        return false;
    const float sideways = glm::dot(velocity / speed, Car->Object().Right());
    CurrentAngle = glm::degrees(std::abs(std::asin(std::clamp(sideways, -1.0f, 1.0f))));
    bestAngleNow = std::max(bestAngleNow, CurrentAngle);
    return Car->IsDrifting() && CurrentAngle >= settings->minAngle;
}

void DriftController::Slide()
{
    const Vec3 position = Car->Object().Position();
    if (!HasDriftStarted) {
        HasDriftStarted = true;
        previousPosition = position;
        OnDriftStart.Raise(this);
    }
    completeCountdown = 0;
    CurrentPoints += settings->pointsPerSecond * Clock::GameFrame();
    CurrentTimer += Clock::GameFrame();
    CurrentDistance += glm::distance(std::exchange(previousPosition, position), position);
    if (CurrentMultiplier < settings->maxMultiplierValue) {
        nextMultiply += Clock::GameFrame() * settings->multiplierIncreaseRate;
        if (nextMultiply > 1) {
            nextMultiply = 0;
            CurrentMultiplier += settings->multiplierIncrementValue;
            OnMultiplierReached.Raise(this);
        }
    }
    Announce();
}

void DriftController::Announce()
{
    for (int32_t i = messageIndex + 1; i < int32_t(settings->messages.size()); ++i)
        if (CurrentPoints >= settings->messages[size_t(i)].points) {
            messageIndex = i;
            OnDriftMessage.Raise(this, settings->messages[size_t(i)].message);
        }
}

void DriftController::Wait()
{
    completeCountdown += Clock::GameFrame();
    if (nextMultiply > 0)
        nextMultiply -= settings->multiplierDecreaseRate * Clock::GameFrame();
    if (completeCountdown >= settings->completeWaitTime)
        Complete();
    if (glm::length(Car->Get<Body>()->Velocity()) * 3.6f < settings->failSpeed)
        Fail();
}

void DriftController::Complete()
{
    const int32_t score = TotalCurrentPoints();
    if (score == 0)
        return;
    BestDistance = std::max(BestDistance, CurrentDistance);
    BestTime = std::max(BestTime, CurrentTimer);
    BestPoints = std::max(BestPoints, float(score));
    TotalPoints += score;
    BestAngle = std::max(BestAngle, bestAngleNow);
    BestMultiplier = std::max(BestMultiplier, CurrentMultiplier);
    OnDriftComplete.Raise(this, score);
    End();
}

void DriftController::Fail()
{
    constexpr double Pause = 1; // seconds
    const int32_t score = TotalCurrentPoints();
    if (Clock::GameTime() < failedUntil || score == 0)
        return;
    failedUntil = Clock::GameTime() + Pause;
    OnDriftFail.Raise(this, score);
    End();
}

void DriftController::End()
{
    ResetCurrentValues();
    OnDriftEnd.Raise(this);
}

void DriftController::ResetCurrentValues()
{
    nextMultiply = bestAngleNow = completeCountdown = 0;
    CurrentPoints = CurrentTimer = CurrentDistance = 0;
    CurrentMultiplier = 1;
    messageIndex = -1;
    IsDrifting = HasDriftStarted = false;
}
