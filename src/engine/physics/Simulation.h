// The moving half of physics: bodies, their contacts, and how their poses and those of scene objects meet.
//
// The frame loop runs it; code sees bodies, colliders and queries.
#pragma once

#include "engine/physics/Bullet.h"

class Body;
class Collider;

class Simulation {
public:
    static btDiscreteDynamicsWorld& World();

    // Poses that code has changed reach colliders and bodies; queries call it first.
    static void TakeMovedObjects();

    static void Add(Body& body);
    static void Remove(Body& body);
    static void AddStill(btRigidBody& still); // what belongs to no body
    static void RemoveStill(btRigidBody& still);
    static bool IsIgnored(const Collider& one, const Collider& other);

private:
    static void BeforeSteps();
    static void Step();
    static void AfterSteps();
    static void MoveCollider(Collider& collider);
    static void MoveBody(Body& body);
    friend struct SimulationHooks;
};
