// Somebody who finds the way over the walkable ground, around parked cars and other people.
//
// Sent to a place that can't be reached, an agent goes as near as its way leads, and arrives there.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <span>
#include <vector>

class NavAgent final : public Component {
    MEMBERS_BY_NAME

public:
    float speed = 1.4f;
    float acceleration = 8;
    float angularSpeed = 240; // degrees a second at which it turns into its way
    float radius = 0.35f;
    float height = 1.8f;
    float stoppingDistance = 0.1f;
    bool movesObject = true; // off: it only tells where it would be
    bool turnsObject = true;
    bool isLed = false; // something else moves the object; the others only walk around it

    bool IsOnMesh() const;
    bool SetDestination(const Vec3& point); // false when there is no walkable ground near it, or under itself
    bool IsPathPending() const;
    bool HasPath() const;
    float RemainingDistance() const; // to the end of its way; 0 without one
    bool HasArrived() const;

    bool IsStopped() const { return isStopped; }
    void SetStopped(bool stopped);
    Vec3 Velocity() const;
    void ClearVelocity();
    Vec3 NextPosition() const;
    Vec3 SteeringTarget() const; // the next corner of its way
    bool Warp(const Vec3& point);

    // The walkable ground calls these.
    void TakeWay(std::span<const uint32_t> polygons, bool wasCutShort);
    static void CheckWays(); // after the ground has changed
    static void HandOverWays();
    static void FollowCrowd(); // after the crowd has moved
    static void JoinCrowd();
    static void LeaveCrowd();

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Join(float reach = 2); // m to the ground
    void JoinAgain();
    void Leave();
    void FindWay();
    void CheckWay();
    void HandOverWay();
    void ApplySettings();
    void StepOffCorner();
    void Follow();
    Vec3 OnGround(Vec3 position);
    void TellWhereItIs();

    int number = -1; // in the crowd
    Vec3 ledTo{0};
    float blockedFor = 0;
    float squeezesFor = 0; // seconds in which it takes little room
    float heldFor = 0;     // seconds in which it walked without getting anywhere
    Vec3 lastPlace{0};
    bool isStopped = false;
    bool hasDestination = false;
    Vec3 destination{0};
    uint32_t target = 0; // the polygon of the destination, or nearest to it
    Vec3 targetPoint{0};
    Vec3 searchedPoint{0};
    bool isSearching = false;
    bool goesOnFromEnd = false; // the way was too long to be found at once
    std::vector<uint32_t> way;  // polygons to the target
    size_t handedOver = 0;      // so many of them; the crowd has room for a stretch only
    struct {
        Vec3 point{0};
        Vec3 normal{0, 1, 0};
        bool isFelt = false;
    } ground;
    float outsideFor = 0; // seconds since it last tried to join
    uint32_t followedVersion = 0;
};
