/*
 * Holds two rigid bodies together with a Bullet constraint that locks the shift between them and
 * limits the turning. Nothing is tied at the start: each physics step tries again until both
 * bodies are simulated, and then Tie makes the constraint. That constraint refers to both rigid
 * bodies without owning them, so LetGoOf has to run before either is destroyed.
 */
#include "engine/physics/Joint.h"

#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/Simulation.h"

#include <BulletDynamics/ConstraintSolver/btGeneric6DofSpring2Constraint.h>

KIND(Joint, Component)
{
    FIELD(connectedBody);
    FIELD(anchor);
    FIELD(lowestAngle);
    FIELD(highestAngle);
}

Joint::Joint() = default;
Joint::~Joint() = default;

void Joint::OnStarted()
{
    if (!CanTie())
        Log::Error("{}: a joint needs a body here and one to hold on to", Object().Path());
}

void Joint::OnPhysicsStep()
{
    if (!constraint && CanTie())
        Tie();
}

void Joint::OnDisabled()
{
    if (!constraint)
        return;
    Simulation::World().removeConstraint(constraint.get());
    constraint.reset();
}

void Joint::Refresh()
{
    OnDisabled(); // the next step ties it again
}

void Joint::LetGoOf(Body& body)
{
    // Each OnDisabled takes its constraint off both bodies, so the count falls until the loop
    // ends. The cast needs every constraint on the body to carry its joint as user pointer, as Tie
    // sets it.
    const btRigidBody& simulated = *body.Simulated();
    while (simulated.getNumConstraintRefs() > 0)
        static_cast<Joint*>(body.Simulated()->getConstraintRef(0)->getUserConstraintPtr())->OnDisabled();
}

bool Joint::CanTie() const
{
    const Body* own = Get<Body>();
    const Body* other = connectedBody.Get();
    return own && own != other && own->Simulated() && other && other->Simulated();
}

void Joint::Tie()
{
    Body* own = Get<Body>();
    Body* other = connectedBody.Get();
    // The other's end of the joint is where this one's is now.
    const btTransform place = ToBullet(Object().PointToWorld(anchor), Object().Rotation());
    btRigidBody& ownBody = *own->Simulated();
    btRigidBody& otherBody = *other->Simulated();
    // Both frames are the same place in the world, so the angles count from the pose in which the
    // bodies are tied; tying again after Refresh makes the pose of that moment the new zero.
    constraint = std::make_unique<btGeneric6DofSpring2Constraint>(
        otherBody, ownBody, otherBody.getWorldTransform().inverse() * place,
        ownBody.getWorldTransform().inverse() * place);
    constraint->setLinearLowerLimit({0, 0, 0});
    constraint->setLinearUpperLimit({0, 0, 0});
    constraint->setAngularLowerLimit(ToBullet(glm::radians(lowestAngle)));
    constraint->setAngularUpperLimit(ToBullet(glm::radians(highestAngle)));
    constraint->setUserConstraintPtr(this);
    // With true the two bodies don't collide with each other, and Bullet also enters the
    // constraint in the lists of both, which LetGoOf reads.
    Simulation::World().addConstraint(constraint.get(), true);
    own->Wake();
    other->Wake();
}
