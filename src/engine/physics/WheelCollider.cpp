#include "engine/physics/WheelCollider.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/Bullet.h"
#include "engine/physics/Physics.h"

#include <array>
#include <cmath>

KIND(WheelCollider, Collider)
{
    FIELD(radius);
    FIELD(suspensionDistance);
    FIELD(spring);
    FIELD(damper);
    FIELD(grip);
    FIELD(motorTorque);
    FIELD(brakeTorque);
    FIELD(steerAngle);
}

static constexpr float Step = float(Clock::PhysicsStep);

std::unique_ptr<btCollisionShape> WheelCollider::MakeShape(const Vec3& /*scale*/)
{
    if (!(radius > 0))
        Log::Error("{}: a wheel needs a radius", Object().Path());
    return nullptr;
}

void WheelCollider::OnDisabled()
{
    load = pressed = turningSpeed = 0;
    ground = nullptr;
}

void WheelCollider::OnPhysicsStep()
{
    Body* body = AttachedBody();
    if (!body || !body->Simulated() || body->IsKinematic() || !(radius > 0))
        return;
    if (!body->IsAwake()) {
        const bool isCarriedOff = ground && ground->Velocity() != Vec3(0);
        if (!isCarriedOff && motorTorque == 0)
            return;
        body->Wake();
    }
    Vec3 point, normal;
    if (!FeelGround(*body, point, normal)) {
        load = pressed = 0;
        Spin(0);
        return;
    }
    // Past the library's own ways to push a body, which would never let it fall asleep.
    const Vec3 force = normal * load + TyreForce(*body, point, normal);
    body->Simulated()->applyForce(ToBullet(force), ToBullet(point - body->WorldCenterOfMass()));
}

bool WheelCollider::FeelGround(const Body& body, Vec3& point, Vec3& normal)
{
    const Vec3 up = Object().Up();
    const float reach = suspensionDistance + radius;
    std::array<RayHit, 8> hits;
    const RayHit* nearest = nullptr;
    for (size_t i = 0, count = Physics::RayAll(Object().Position(), -up, reach, hits); i < count; ++i)
        if (hits[i].collider->AttachedBody() != &body && (!nearest || hits[i].distance < nearest->distance))
            nearest = &hits[i];
    if (!nearest)
        return false;
    point = nearest->point;
    normal = nearest->normal;
    ground = nearest->collider->AttachedBody();
    const float before = std::exchange(pressed, reach - nearest->distance);
    const float pressing = before > 0 ? (pressed - before) / Step : 0;
    load = std::max(spring * pressed + damper * pressing, 0.0f);
    return load > 0;
}

// Holds the tyre where it rolls; what it can't hold slides.
Vec3 WheelCollider::TyreForce(const Body& body, const Vec3& point, const Vec3& normal)
{
    const Vec3 right = Object().Rotation() * Space::Yaw(steerAngle) * Space::Right;
    const Vec3 ahead = glm::normalize(glm::cross(right, normal));
    const Vec3 aside = glm::cross(normal, ahead);
    const Vec3 velocity = body.VelocityAt(point) - (ground ? ground->VelocityAt(point) : Vec3(0));
    const float rolling = glm::dot(velocity, ahead);
    Spin(rolling);

    const float carried = load / -Physics::Gravity.y; // kilograms
    const float stopping = carried / Step;            // newtons that end a metre a second within a step
    const float brake = std::min(brakeTorque / radius, std::abs(rolling) * stopping);
    Vec2 force{-glm::dot(velocity, aside) * stopping * 0.5f,
               motorTorque / radius - std::copysign(brake, rolling)};
    if (const float length = glm::length(force); length > grip * load)
        force *= grip * load / length;
    return aside * force.x + ahead * force.y;
}

void WheelCollider::Spin(float groundSpeed)
{
    if (IsOnGround())
        turningSpeed = glm::degrees(groundSpeed / radius);
    else if (brakeTorque > 0)
        turningSpeed = 0;
    turned = std::fmod(turned + turningSpeed * Step, 360.0f);
}

Pose WheelCollider::WorldPose() const
{
    const float hanging = std::max(suspensionDistance - pressed, 0.0f);
    return {Object().Position() - Object().Up() * hanging,
            Object().Rotation() * Space::FromEuler({turned, steerAngle, 0})};
}
