// A wheel that carries its body on a spring, drives, brakes and steers it.
//
// The object stands where the wheel's middle is with the spring pressed home; the wheel hangs below it. It
// feels the ground by a ray only: queries and triggers don't meet it.
#pragma once

#include "engine/physics/Collider.h"

class WheelCollider final : public Collider {
    MEMBERS_BY_NAME

public:
    float radius = 0.33f;
    float suspensionDistance = 0.15f; // how far the wheel can hang down
    float spring = 35000;             // newtons a metre
    float damper = 4000;              // newtons for a metre a second
    float grip = 1.1f;                // of the tyre, in parts of what it carries
    float motorTorque = 0;            // newton metres
    float brakeTorque = 0;
    float steerAngle = 0; // degrees to the right

    bool IsOnGround() const { return load > 0; }
    float TurningSpeed() const { return turningSpeed; } // degrees a second, positive forwards
    Pose WorldPose() const;                             // for the model of the wheel

protected:
    std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) override;
    void OnPhysicsStep() override;
    void OnDisabled() override;

private:
    bool FeelGround(const Body& body, Vec3& point, Vec3& normal);
    Vec3 TyreForce(const Body& body, const Vec3& point, const Vec3& normal);
    void Spin(float groundSpeed);

    Ref<Body> ground;  // what it stands on, where that can move
    float pressed = 0; // metres of the spring
    float load = 0;    // newtons that it carries
    float turningSpeed = 0;
    float turned = 0; // degrees
};
