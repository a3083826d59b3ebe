/*
 * Drives a car along a list of waypoints by setting its pedals, wheel and gear. Each frame OnFrame
 * sees the current point in the car's own space, chooses forward or reverse, lets DriveForward or
 * BackUp set the inputs, and asks HasReached. A reached point leads to the next one, either at
 * once or through WaitAtWaypoint, which holds OnFrame off by isWaiting. After the last point the
 * car is held where it stands.
 */
#include "town/RCCWaypointFollower.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "packages/vehicle/CarController.h"

#include <algorithm>
#include <cmath>

RECORD(WaypointWait)
{
    FIELD(waypointIndex);
    FIELD(waitTime);
}

KIND(RCCWaypointFollower, Component)
{
    FIELD(waypoints);
    FIELD(waitPoints);
    FIELD(reachDistance);
    FIELD(maxSteer);
    FIELD(maxThrottle);
    FIELD(closeThrottle);
    FIELD(maxReverseThrottle);
    FIELD(closeReverseThrottle);
    FIELD(slowDownDistance);
    FIELD(minReverseHoldThrottle);
    FIELD(reverseDecisionZ);
    FIELD(gearShiftSpeedThreshold);
    FIELD(invertSteerWhenReversing);
    FIELD(reverseReachDistance);
    FIELD(reversePassForwardZ);
    FIELD(reversePassLateralTolerance);
    FIELD(reverseOvershootDistanceDelta);
    FIELD(useConstantForce);
    FIELD(constantForwardForce);
    FIELD(constantReverseForce);
    FIELD(maxForwardSpeed);
    FIELD(maxReverseSpeed);
    FIELD(steerReduceStartSpeed);
    FIELD(minSteerAtMaxSpeed);
    FIELD(restartDriveTime);
    FIELD(restartForwardForce);
    FIELD(forceForwardAfterWait);
    FIELD(forwardShiftTimeout);
    FIELD(forwardShiftSpeedThreshold);
}

// Wider than a right angle, so a point at 95 degrees, slightly behind the side, is still
// approached forwards.
static constexpr float BehindFrom = 100; // degrees

void RCCWaypointFollower::OnStarted()
{
    car = Get<CarController>().Get();
    rb = Get<Body>().Get();
    for (const WaypointWait& wait : waitPoints)
        waitDict.emplace(wait.waypointIndex, wait.waitTime);
}

void RCCWaypointFollower::OnFrame()
{
    if (waypoints.empty() || !car || isWaiting)
        return;
    // Repeated on every frame, so that nothing can push the car away from its end.
    if (hasFinishedRoute) {
        StopCarInstantly();
        return;
    }
    car->inputs.handbrake = 0;
    const Vec3 target = waypoints[size_t(currentWaypoint)]->Position();
    const Vec3 place = Object().PointToLocal(target);
    const Aim aim{place, glm::length(place)};
    // The direction is decided once for each point, so it doesn't flip while the car turns. It is
    // decided again if the car backs up and the point lies more than 1 ahead: the angle is then
    // below 90, and reverse ends.
    if (!directionDecidedForWaypoint || (reverseMode && place.z > 1)) {
        reverseMode = Space::AngleBetween(Object().Forward(), target - Object().Position()) > BehindFrom;
        directionDecidedForWaypoint = true;
    }
    if (reverseMode && place.z > 2) {
        reverseMode = directionDecidedForWaypoint = false;
        TryShiftForward();
        return;
    }
    reverseMode ? BackUp(aim) : DriveForward(aim);
    // Must come before previousDistance is renewed, because the overshoot test compares with the
    // frame before.
    const bool hasReached = HasReached(aim);
    previousDistance = aim.distance;
    if (!hasReached)
        return;
    // The routine moves on to the next point by itself once the wait is over.
    if (const auto wait = waitDict.find(currentWaypoint); wait != waitDict.end())
        StartRoutine(WaitAtWaypoint(wait->second));
    else
        NextWaypoint();
}

// --- pedals and wheel --------------------------------------------------------------------------------------

float RCCWaypointFollower::PedalFor(const Aim& aim) const
{
    // A constant force takes no account of the distance; otherwise the pedal is eased within
    // slowDownDistance.
    if (useConstantForce)
        return std::clamp(reverseMode ? constantReverseForce : constantForwardForce, 0.0f, 1.0f);
    if (aim.distance < slowDownDistance)
        return reverseMode ? closeReverseThrottle : closeThrottle;
    return reverseMode ? maxReverseThrottle : maxThrottle;
}

// Less the faster it drives.
float RCCWaypointFollower::SteeringFor(const Aim& aim) const
{
    const float range = std::max(maxForwardSpeed, maxReverseSpeed) - steerReduceStartSpeed;
    // A range of 0 would divide by zero, so steering isn't reduced then.
    const float fast =
        range == 0 ? 0 : std::clamp((std::abs(car->Speed()) - steerReduceStartSpeed) / range, 0.0f, 1.0f);
    const float wanted = std::clamp(aim.place.x / std::max(aim.distance, 0.001f), -1.0f, 1.0f);
    // For a point at x = 3, z = 4 the distance is 5 and the wish 0.6. Halfway through the speed
    // range, with minSteerAtMaxSpeed 0.4, it is scaled by 0.7 to 0.42, and then by maxSteer.
    return std::clamp(wanted * glm::mix(1.0f, minSteerAtMaxSpeed, fast) * maxSteer, -1.0f, 1.0f);
}

void RCCWaypointFollower::DriveForward(const Aim& aim)
{
    TryShiftForward();
    CarInputs& inputs = car->inputs;
    inputs.steering = SteeringFor(aim);
    inputs.throttle = 0;
    // Full brake is the default, and each early return below keeps it or sets its own.
    inputs.brake = 1;
    if (car->gearbox.IsChanging())
        return;
    if (car->gearbox.direction != 1) {
        // Half brake slows the car until it is slow enough for TryShiftForward to change gear.
        inputs.brake = 0.5f;
        return;
    }
    // For restartDriveTime after a point was passed, the car isn't braked for being near the next
    // one and gets at least restartForwardForce, unless that point lies too far behind.
    const bool isRestarting = Clock::GameTime() < restartDriveUntil && aim.place.z >= reverseDecisionZ;
    // With a reachDistance of 4, braking starts within 6.
    const bool brakes = aim.distance < 1.5f * reachDistance && !isRestarting;
    if (brakes || car->Speed() > maxForwardSpeed)
        return;
    inputs.brake = 0;
    inputs.throttle = std::max(PedalFor(aim), isRestarting ? restartForwardForce : 0);
}

void RCCWaypointFollower::BackUp(const Aim& aim)
{
    TryShiftReverse();
    CarInputs& inputs = car->inputs;
    inputs.steering = invertSteerWhenReversing ? -SteeringFor(aim) : SteeringFor(aim);
    inputs.throttle = 0;
    inputs.brake = 1;
    // Speed is negative in reverse, so it is negated for the limit.
    if (car->gearbox.IsChanging() || car->gearbox.direction != -1 || -car->Speed() > maxReverseSpeed)
        return;
    if (aim.distance < reverseReachDistance) {
        inputs.brake = 0.5f;
        return;
    }
    // With a reverseReachDistance of 5, the throttle is held at minReverseHoldThrottle or more
    // while the point is beyond 6.
    const bool isFar = !useConstantForce && aim.distance > 1.2f * reverseReachDistance;
    inputs.brake = 0;
    inputs.throttle = std::max(PedalFor(aim), isFar ? minReverseHoldThrottle : 0);
}

bool RCCWaypointFollower::HasReached(const Aim& aim) const
{
    constexpr float Standing = 1.5f, MorePerSpeed = 0.2f;
    const float speed = std::abs(car->Speed());
    // A point without a wait counts once the car is near and almost standing. One with a wait
    // counts at any speed, since WaitAtWaypoint stops the car at once.
    if (!reverseMode)
        return aim.distance < reachDistance && (speed < Standing || waitDict.contains(currentWaypoint));
    // In reverse the point should lie behind, so one that is now ahead was passed. It counts if it
    // is close enough to the side, or if the distance has grown since the last frame. At speed 5
    // the side tolerance grows by 1.
    const bool isPast = aim.place.z > reversePassForwardZ &&
                        (std::abs(aim.place.x) < MorePerSpeed * speed + reversePassLateralTolerance ||
                         aim.distance > previousDistance + reverseOvershootDistanceDelta);
    return aim.distance < reverseReachDistance || isPast;
}

// --- from point to point -----------------------------------------------------------------------------------

void RCCWaypointFollower::NextWaypoint()
{
    if (currentWaypoint + 1 >= int32_t(waypoints.size())) {
        // currentWaypoint stays at the last point, so it remains a valid index.
        hasFinishedRoute = true;
        StopCarInstantly();
        return;
    }
    reverseMode = directionDecidedForWaypoint = false;
    ++currentWaypoint;
    // The largest float keeps the overshoot test from firing before a distance to the new point is
    // known.
    previousDistance = std::numeric_limits<float>::max();
    restartDriveUntil = Clock::GameTime() + restartDriveTime;
}

void RCCWaypointFollower::StopCarInstantly()
{
    // Replaces the whole set of inputs, so throttle and steering fall back to their defaults.
    // OnFrame lets the handbrake go when it drives again.
    car->inputs = {.brake = 1, .handbrake = 1};
    if (rb) {
        rb->SetVelocity(Vec3(0));
        rb->SetAngularVelocity(Vec3(0));
    }
}

void RCCWaypointFollower::TryShiftForward()
{
    // Shifts at low speed either way; the limit is never below 1, even if the setting is.
    if (!car->gearbox.IsChanging() && car->gearbox.direction != 1 &&
        std::abs(car->Speed()) <= std::max(forwardShiftSpeedThreshold, 1.0f))
        StartRoutine(car->ChangeGear(1));
}

void RCCWaypointFollower::TryShiftReverse()
{
    // The speed has its sign here, so a car that already rolls backwards may shift at any pace.
    if (!car->gearbox.IsChanging() && car->gearbox.direction != -1 && car->Speed() <= gearShiftSpeedThreshold)
        StartRoutine(car->ChangeGear(-1));
}

Routine RCCWaypointFollower::WaitAtWaypoint(float time)
{
    // Set before the first wait, so OnFrame doesn't steer the car or start a second wait for the
    // same point.
    isWaiting = true;
    StopCarInstantly();
    co_await Wait::Seconds(time);
    if (forceForwardAfterWait)
        co_await ForceForwardAfterWait();
    isWaiting = false; // not before: it would wait here again
    NextWaypoint();
}

Routine RCCWaypointFollower::ForceForwardAfterWait()
{
    // The time limit, at least 0.1 s, ends the loop even if the forward gear never engages.
    const double latest = Clock::GameTime() + std::max(forwardShiftTimeout, 0.1f);
    while (car && car->gearbox.direction != 1 && Clock::GameTime() < latest) {
        // Keeps the car braked, which also brings it to a speed at which TryShiftForward accepts
        // the change.
        car->inputs = {.brake = 1};
        TryShiftForward();
        co_await Wait::Frame();
    }
    if (car)
        car->inputs.brake = 0;
}
