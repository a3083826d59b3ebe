// A wheel that carries its body on a spring, drives, brakes and steers it.
//
// The object stands where the wheel's middle is with the spring half pressed. It feels the ground by rays
// only: queries and triggers don't meet it. What stands on loose ground has less grip, as that ground's
// friction says.
#pragma once

#include "engine/core/Layers.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Tyre.h"

class WheelCollider final : public Collider {
    MEMBERS_BY_NAME

public:
    float radius = 0.33f;
    float suspensionDistance = 0.15f; // the whole way of the spring
    float load = 2600;                // newtons that it carries half pressed
    float spring = 35000;             // newtons a metre around that
    float damper = 4000;              // newtons for a metre a second
    float grip = 1.1f;                // of the tyre, in parts of what it carries
    float inertia = 1.2f;             // kg m², of all that turns with it
    uint32_t groundLayers = Layers::ForRays;

    // Of the grip. Code that lowers them does so for each step anew.
    float forwardStiffness = 1;
    float sidewaysStiffness = 1;

    // Above it motor and brake are held back, as helpers do it; in parts of the speed.
    float mostSlip = 1000;

    float motorTorque = 0; // newton metres
    float brakeTorque = 0;
    float steerAngle = 0; // degrees to the right

    bool IsRolling() const; // nothing has changed since the last step otherwise
    bool IsOnGround() const { return carried > 0; }
    float CarriedLoad() const { return carried; }                // newtons
    float TurningSpeed() const { return glm::degrees(turning); } // degrees a second, positive forwards
    float ForwardSlip() const { return slip.y; } // of the faster of tyre and ground; positive: it spins
    float SidewaysSlip() const { return slip.x; }
    float SlidingSpeed() const { return sliding; } // of the rubber over the ground, m/s
    bool IsSkidding() const { return IsOnGround() && tyre.Slide() > 1.5f; }
    const Vec3& GroundPoint() const { return point; }
    const Vec3& GroundNormal() const { return normal; }
    bool IsOnLooseGround() const { return groundGrip < 0.75f; } // a worn road is still one
    Pose WorldPose() const;                                     // for the model of the wheel

protected:
    std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) override;
    void OnPhysicsStep() override;
    void OnDisabled() override;

private:
    bool FeelGround(const Body& body);
    Vec3 TyreForce(const Body& body);

    Tyre tyre;
    Ref<Body> ground; // what it stands on, where that can move
    float groundGrip = 1;
    Vec3 point{0}, normal{0, 1, 0}; // of the ground
    float pressed = 0;              // metres of the spring
    float carried = 0;
    float turning = 0; // radians a second
    float turned = 0;  // degrees
    Vec2 slip{0};
    float sliding = 0;
};
