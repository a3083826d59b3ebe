// Drives its car at walking pace from point to point, backwards where a point lies behind it. It stops at
// each, waits at some, and stays at the last.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <limits>
#include <map>
#include <vector>

class Body;
class CarController;

struct WaypointWait {
    int32_t waypointIndex = 0;
    float waitTime = 0; // seconds
};

class RCCWaypointFollower final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<Ref<SceneObject>> waypoints;
    std::vector<WaypointWait> waitPoints;

    // Distances are in metres, speeds in km/h, pedals 0 to 1.
    float reachDistance = 5;
    float maxSteer = 1;
    float maxThrottle = 0.35f, closeThrottle = 0.15f;
    float maxReverseThrottle = 0.45f, closeReverseThrottle = 0.25f;
    float slowDownDistance = 10; // nearer than this it is close
    float minReverseHoldThrottle = 0.2f;
    float reverseDecisionZ = 0;
    float gearShiftSpeedThreshold = 2;
    bool invertSteerWhenReversing = false;
    float reverseReachDistance = 8;
    float reversePassForwardZ = 1;
    float reversePassLateralTolerance = 4;
    float reverseOvershootDistanceDelta = 0.35f;
    bool useConstantForce = true; // in place of those by distance
    float constantForwardForce = 0.65f, constantReverseForce = 0.5f;
    float maxForwardSpeed = 25, maxReverseSpeed = 12;
    float steerReduceStartSpeed = 8;
    float minSteerAtMaxSpeed = 0.45f;
    float restartDriveTime = 0.75f; // seconds after each point in which it may not brake at once
    float restartForwardForce = 0.7f;
    bool forceForwardAfterWait = true;
    float forwardShiftTimeout = 1.5f;
    float forwardShiftSpeedThreshold = 8;

    bool HasFinishedRoute() const { return hasFinishedRoute; }
    int32_t CurrentWaypoint() const { return currentWaypoint; }

    void StopCarInstantly();
    void TryShiftForward();
    void TryShiftReverse();
    void NextWaypoint();

protected:
    void OnStarted() override;
    void OnFrame() override;

private:
    struct Aim {
        Vec3 place; // in the car's space
        float distance;
    };

    float PedalFor(const Aim& aim) const;
    float SteeringFor(const Aim& aim) const;
    void DriveForward(const Aim& aim);
    void BackUp(const Aim& aim);
    bool HasReached(const Aim& aim) const;
    Routine WaitAtWaypoint(float time);
    Routine ForceForwardAfterWait();

    std::map<int32_t, float> waitDict;
    int32_t currentWaypoint = 0;
    Ref<CarController> car;
    Ref<Body> rb;
    bool isWaiting = false;
    bool reverseMode = false;
    bool directionDecidedForWaypoint = false;
    bool hasFinishedRoute = false;
    float previousDistance = std::numeric_limits<float>::max();
    double restartDriveUntil = -1;
};
