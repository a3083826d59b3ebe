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

// At its first start both bodies are surely alive.
void Joint::OnStarted()
{
    isStarted = true;
    Tie();
}

void Joint::OnEnabled()
{
    if (isStarted)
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
    if (!constraint)
        return;
    OnDisabled();
    Tie();
}

void Joint::Tie()
{
    Body* own = Get<Body>();
    Body* other = connectedBody.Get();
    if (!own || !own->Simulated() || !other || !other->Simulated()) {
        Log::Error("{}: a joint needs a body here and one to hold on to", Object().Path());
        return;
    }
    // The other's end of the joint is where this one's is now.
    const btTransform place = ToBullet(Object().PointToWorld(anchor), Object().Rotation());
    btRigidBody& ownBody = *own->Simulated();
    btRigidBody& otherBody = *other->Simulated();
    constraint = std::make_unique<btGeneric6DofSpring2Constraint>(
        otherBody, ownBody, otherBody.getWorldTransform().inverse() * place,
        ownBody.getWorldTransform().inverse() * place);
    constraint->setLinearLowerLimit({0, 0, 0});
    constraint->setLinearUpperLimit({0, 0, 0});
    constraint->setAngularLowerLimit(ToBullet(glm::radians(lowestAngle)));
    constraint->setAngularUpperLimit(ToBullet(glm::radians(highestAngle)));
    Simulation::World().addConstraint(constraint.get(), true);
    own->Wake();
    other->Wake();
}
