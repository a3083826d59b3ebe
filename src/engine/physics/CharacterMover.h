// The capsule of somebody who walks by code: it slides along walls, climbs low steps and stands on slopes.
//
// It is solid for bodies and counts as a visitor of triggers. While it is off its object can be put anywhere.
#pragma once

#include "engine/physics/Collider.h"

class CharacterMover final : public Collider {
    MEMBERS_BY_NAME

public:
    Vec3 center{0, 1, 0}; // the object stands at the feet
    float height = 2;
    float radius = 0.4f;
    float skinWidth = 0.02f; // kept free between the capsule and what it touches
    float stepHeight = 0.3f;
    float slopeLimit = 45;  // degrees
    float pushSpeed = 1.5f; // at which it shoves loose things

    // Goes as far along the way as there is room, and stays on the ground when it leads neither up nor down
    // into the air.
    void Move(const Vec3& way);
    bool IsOnGround() const { return isOnGround; }
    Vec3 Velocity() const { return velocity; } // of the last move

protected:
    std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) override;
    Vec3 Center() const override { return center; }

private:
    struct Sweep;

    enum class Meets { Everything, WhatStandsStill };
    bool Cast(const Vec3& from, const Vec3& way, Sweep& found, Meets meets = Meets::Everything) const;
    Vec3 PushedOut(const Vec3& position) const;
    Vec3 WayPast(const Collider& presser, const Vec3& position) const;
    Vec3 Slide(Vec3 position, Vec3 way);
    bool CarriesFeet(const Sweep& ground, float feet) const;
    bool Climb(Vec3& position, const Vec3& way);
    Vec3 Fall(Vec3 position, float depth);
    void Shove(const Sweep& hit, const Vec3& way) const;

    bool isOnGround = false;
    Vec3 velocity{0};
};
