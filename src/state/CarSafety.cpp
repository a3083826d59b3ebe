/*
 * Checks how a car stands before its place is saved, and sets a car down on the ground below it.
 * Both measure from the car's root.
 */
#include "state/CarSafety.h"

#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "state/Ground.h"

#include <cmath>

static constexpr float RestHeight = 0.5f; // of a car's root above its wheels' lowest points
static constexpr float RayStart = 0.5f;   // above that
static constexpr float MaxGapToSave = 1;
static constexpr float MaxDropToGround = 60;
static constexpr float MaxTiltToSave = 40; // degrees
static constexpr float Clearance = 0.02f;

bool CarSafety::IsSafeToSave(const SceneObject& car)
{
    const Vec3 bottom = car.Position() - Vec3(0, RestHeight, 0);
    // Up to 40 degrees of tilt pass (up.y of about 0.77). The ray starts at the root and is 1.5
    // long, so the ground may lie up to 1 below the wheels.
    return car.Up().y >= std::cos(glm::radians(MaxTiltToSave)) &&
           Ground::Below(bottom + Vec3(0, RayStart, 0), MaxGapToSave + RayStart);
}

bool CarSafety::TryPutOnGroundHere(SceneObject& car)
{
    const std::optional<Vec3> ground =
        Ground::Below(car.Position() + Vec3(0, RayStart, 0), MaxDropToGround + RayStart);
    // Without ground the car isn't touched.
    if (!ground)
        return false;
    Body* body = car.Get<Body>();
    // Stops the body, or it would carry its old speed along.
    if (body && !body->IsKinematic()) {
        body->SetVelocity(Vec3(0));
        body->SetAngularVelocity(Vec3(0));
    }
    // Keeps only the heading, so the car lands upright, its root 0.52 above the ground.
    car.SetPositionAndRotation(*ground + Vec3(0, RestHeight + Clearance, 0),
                               Space::Yaw(Space::ToEuler(car.Rotation()).y));
    return true;
}
