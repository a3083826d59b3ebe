#include "engine/physics/WheelCollider.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/Bullet.h"
#include "engine/physics/Physics.h"

#include <cmath>

KIND(WheelCollider, Collider)
{
    FIELD(radius);
    FIELD(suspensionDistance);
    FIELD(load);
    FIELD(spring);
    FIELD(damper);
    FIELD(grip);
    FIELD(inertia);
    FIELD(motorTorque);
    FIELD(brakeTorque);
    FIELD(steerAngle);
    ORDER(1000); // whoever drives it has spoken
}

namespace {

constexpr float Step = Clock::PhysicsStep;
constexpr float FirmGround = 0.6f; // the friction that colliders have unless told otherwise

}

std::unique_ptr<btCollisionShape> WheelCollider::MakeShape(const Vec3& /*scale*/)
{
    if (!(radius > 0))
        Log::Error("{}: a wheel needs a radius", Object().Path());
    return nullptr;
}

void WheelCollider::OnDisabled()
{
    carried = pressed = turning = 0;
    slip = Vec2(0);
    tyre.Rest();
    ground = nullptr;
}

void WheelCollider::OnPhysicsStep()
{
    Body* body = AttachedBody();
    if (!body || body->IsKinematic() || !(radius > 0))
        return;
    if (!body->IsAwake()) {
        const bool isCarriedOff = ground && ground->Velocity() != Vec3(0);
        if (!isCarriedOff && motorTorque == 0)
            return;
        body->Wake();
    }
    Vec3 force(0);
    if (FeelGround(*body))
        force = normal * carried + TyreForce(*body);
    else {
        const float braking = std::min(brakeTorque * Step / inertia, std::abs(turning));
        turning += motorTorque * Step / inertia - std::copysign(braking, turning);
        slip = Vec2(0);
        tyre.Rest();
    }
    turned = std::fmod(turned + glm::degrees(turning) * Step, 360.0f);
    // Past the library's own ways to push a body, which would never let it fall asleep.
    if (force != Vec3(0))
        body->Simulated()->applyForce(ToBullet(force), ToBullet(point - body->WorldCenterOfMass()));
}

// Under its middle, and ahead of it where a kerb meets the round of the wheel first.
bool WheelCollider::FeelGround(const Body& body)
{
    const Vec3 up = Object().Up();
    const Vec3 top = Object().Position() + up * (suspensionDistance / 2);
    const float reach = suspensionDistance + radius;
    const Among among{.layers = groundLayers & ~(1u << Layers::Soft), .except = &body};
    const auto feel = [&](const Vec3& ahead, float higher) {
        RayHit hit;
        // From above the wheel's middle, so that it finds the ground however hard it is pressed.
        if (!Physics::Ray(top + ahead + up * radius, -up, reach + radius - higher, hit, among))
            return;
        const float found = reach + radius - higher - hit.distance;
        if (found <= pressed)
            return;
        pressed = found;
        point = hit.point;
        normal = hit.normal;
        ground = hit.collider->AttachedBody();
        groundGrip = hit.collider->friction / FirmGround;
    };

    const float before = std::exchange(pressed, 0.0f);
    feel(Vec3(0), 0);
    const Vec3 ahead = Object().Rotation() * Space::Yaw(steerAngle) * Space::Forward;
    const float speed = glm::dot(body.Velocity(), ahead);
    if (std::abs(speed) > 0.5f) {
        constexpr float Part = 0.7f;
        feel(ahead * std::copysign(radius * Part, speed), radius * (1 - std::sqrt(1 - Part * Part)));
    }
    if (pressed <= 0) {
        carried = 0;
        ground = nullptr;
        return false;
    }
    const float speedOfSpring = before > 0 ? std::clamp((pressed - before) / Step, -3.0f, 3.0f) : 0;
    const float beyond = std::max(pressed - suspensionDistance, 0.0f); // on the rubber stop
    carried = std::max(
        load + spring * (pressed - suspensionDistance / 2 + 4 * beyond) + damper * speedOfSpring, 0.0f);
    return carried > 0;
}

Vec3 WheelCollider::TyreForce(const Body& body)
{
    const Vec3 right = Object().Rotation() * Space::Yaw(steerAngle) * Space::Right;
    const Vec3 ahead = glm::normalize(glm::cross(right, normal));
    const Vec3 aside = glm::cross(normal, ahead);
    // With what gravity will have added by the end of the step, or the tyre would give way to it on a slope.
    const Vec3 velocity =
        body.VelocityAt(point) + Physics::Gravity * Step - (ground ? ground->VelocityAt(point) : Vec3(0));
    const Vec2 groundSpeed(glm::dot(velocity, ahead), glm::dot(velocity, aside));
    const Vec2 force = tyre.Step({.radius = radius,
                                  .inertia = inertia,
                                  .load = carried,
                                  .grip = Vec2(forwardStiffness, sidewaysStiffness) * (grip * groundGrip),
                                  .groundSpeed = groundSpeed,
                                  .motorTorque = motorTorque,
                                  .brakeTorque = brakeTorque,
                                  .mostSlip = mostSlip},
                                 turning, Step);
    const float tyreSpeed = turning * radius;
    const float faster = std::max({std::abs(tyreSpeed), glm::length(groundSpeed), 1.0f});
    slip = {-groundSpeed.y / faster, (tyreSpeed - groundSpeed.x) / faster};
    sliding = glm::length(Vec2(groundSpeed.y, tyreSpeed - groundSpeed.x));
    return ahead * force.x + aside * force.y;
}

bool WheelCollider::IsRolling() const
{
    const Body* body = AttachedBody();
    return body && !body->IsKinematic() && body->IsAwake();
}

Pose WheelCollider::WorldPose() const
{
    const float raised = std::min(pressed, suspensionDistance) - suspensionDistance / 2;
    return {Object().Position() + Object().Up() * raised,
            Object().Rotation() * Space::FromEuler({turned, steerAngle, 0})};
}
