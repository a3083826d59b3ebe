// Scores the slides of the player's car: points grow with time and are multiplied the longer he holds it.
// They are his when he drives on for a while, and gone when he hits something or stops.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/core/Math.h"

#include <memory>
#include <string>

class CarController;
struct DriftSettings;

class DriftController final : public Component {
    MEMBERS_BY_NAME

public:
    std::shared_ptr<DriftSettings> settings;

    Ref<CarController> Car;
    bool IsDrifting = false;
    bool HasDriftStarted = false; // until its points are safe or lost
    int32_t TotalPoints = 0;      // of all drifts whose points were saved
    float CurrentPoints = 0;      // not yet multiplied
    float CurrentAngle = 0;       // degrees
    float CurrentMultiplier = 1;
    float CurrentDistance = 0;    // metres
    float CurrentTimer = 0;       // seconds
    float MultiplierProgress = 0; // to the next step, 0 to 1
    float CompleteProgress = 0;   // until the points are safe
    float BestPoints = 0, BestDistance = 0, BestTime = 0, BestAngle = 0, BestMultiplier = 0;

    int32_t TotalCurrentPoints() const { return int32_t(CurrentPoints * CurrentMultiplier); }
    void ResetCurrentValues();

    using Self = Ref<DriftController>;
    static Event<Self> OnDriftStart, OnDriftEnd, OnMultiplierReached;
    static Event<Self, int32_t> OnDriftComplete, OnDriftFail; // with the score that it is about
    static Event<Self, std::string> OnDriftMessage;

protected:
    void OnStarted() override { FindCar(); }
    void OnFrame() override;
    void OnDestroyed() override;

private:
    void FindCar();
    bool TestDrift();
    void Slide();
    void Wait();
    void Announce();
    void Complete();
    void Fail();
    void End();

    Vec3 previousPosition{0};
    int32_t messageIndex = -1;
    double failedUntil = 0; // no drift begins before
    float completeCountdown = 0;
    float nextMultiply = 0;
    float bestAngleNow = 0;
};
