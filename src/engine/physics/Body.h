// A thing with mass. Its solid colliders are those at and below its object, down to the next body.
//
// Kinematic bodies are moved by code and push others; a dynamic body's object shows the pose between the last
// two physics steps, and a pose that code writes moves the body there at once.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <memory>
#include <vector>

class btCompoundShape;
class btRigidBody;
class Collider;

class Body final : public Component {
    MEMBERS_BY_NAME

public:
    Body();
    ~Body() override;

    float Mass() const { return mass; }
    void SetMass(float newMass);
    void SetDrag(float newDrag); // the part of its speed that it loses in a second, as it begins
    void SetAngularDrag(float newDrag);
    bool IsKinematic() const { return isKinematic; }
    void SetKinematic(bool kinematic); // it goes on from where it is, as fast as it was moved
    void SetUsesGravity(bool uses);
    void SetFelt(bool felt); // off: other bodies pass through it, though queries and walkers still meet it
    void SetLockedPosition(const Vec3& axes); // 1 for each world axis along which it can't move
    void SetLockedRotation(const Vec3& axes); // 1 for each world axis about which it can't turn

    Vec3 Velocity() const;
    void SetVelocity(const Vec3& velocity);
    Vec3 AngularVelocity() const; // radians a second about each axis
    void SetAngularVelocity(const Vec3& velocity);
    Vec3 VelocityBeforeStep() const { return velocityBeforeStep; }
    Vec3 VelocityAt(const Vec3& worldPoint) const;

    void AddForce(const Vec3& force); // for the next step
    void AddImpulse(const Vec3& impulse);
    void AddTorque(const Vec3& torque);

    Vec3 WorldCenterOfMass() const;
    void SetCenterOfMass(const Vec3& local);
    void ResetInertia(); // from the shape again

    void Wake();
    bool IsAwake() const;

    const std::vector<Collider*>& Colliders() const { return colliders; }
    btRigidBody* Simulated() const { return body.get(); }

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Collider;
    friend class Simulation;

    struct Stance {
        Vec3 position{0};
        Quat rotation{1, 0, 0, 0};
    };

    static Body* HolderOf(const Collider& collider); // the nearest at or above it that is on

    void AddCollider(Collider& collider);
    void RemoveCollider(Collider& collider);
    void PlaceColliders(); // in the body's frame, whose origin is the centre of mass
    void TakeCenterOfMass(const Vec3& local);
    void FollowCollider(const Collider& collider); // when it has moved within the body
    void ApplySettings();
    Stance ObjectStance() const;      // of the centre of mass, where the object stands
    void Stand(const Stance& stance); // at once, without a way there
    void Show(const Stance& stance);  // moves the object without being taken for the code's wish
    bool WasMovedByCode() const;
    void FollowWay(double time); // kinematic: where code had it at that time
    void TakeStep();             // dynamic: what the simulation made of it
    void ShowBetweenSteps(float part);

    float mass = 1;
    float drag = 0;
    float angularDrag = 0.05f;
    bool isKinematic = false;
    bool usesGravity = true;
    bool isFelt = true;
    Vec3 lockedPosition{0};
    Vec3 lockedRotation{0};

    std::unique_ptr<btCompoundShape> shape;
    std::unique_ptr<btRigidBody> body;
    std::vector<Collider*> colliders;
    Vec3 centerOfMass{0};
    bool hasOwnCenterOfMass = false;

    // Where it stood after the last two steps. For a kinematic body: where code put it in the last two
    // frames, since frames and steps don't fall together and it has to move evenly.
    Stance previous, current;
    double previousTime = 0, currentTime = 0;
    Vec3 velocityBeforeStep{0};
    uint32_t shownVersion = 0;
    bool isBetweenSteps = false; // the object shows neither of the two poses
};
