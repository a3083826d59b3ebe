/*
 * Runs Bullet's world in step with the game loop and keeps it in line with the scene's objects.
 * TakeMovedObjects carries poses set by code to colliders and bodies; it runs before and after the
 * library's step, so that queries and reports see current places. BeforeSteps puts bodies back to
 * their true poses, Step moves them, and AfterSteps shows them between two steps. Kinematic bodies
 * follow a recorded way instead, from which Step takes their place by time. The lists of bodies
 * and ignored pairs are shared by all of this.
 */
#include "engine/physics/Simulation.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/ColliderTree.h"
#include "engine/physics/Contacts.h"
#include "engine/physics/Physics.h"
#include "engine/physics/TriggerVisits.h"

#include <BulletCollision/CollisionDispatch/btCompoundCompoundCollisionAlgorithm.h>

#include <algorithm>
#include <vector>

namespace {

// A kinematic body that goes further than this within a frame has jumped.
constexpr float LongestWay = 1;

// Not owned: a body has to be removed before it goes, or the next step reaches into freed memory.
std::vector<Body*> bodies;
// Refs, so that a pair whose collider is gone can be recognized; IgnorePair drops such pairs. The
// order within a pair doesn't matter.
std::vector<std::pair<Ref<Collider>, Ref<Collider>>> ignoredPairs;
// True from BeforeSteps to AfterSteps in frames in which a step is due; MoveBody then reads poses
// as meant for the step.
bool isStepping = false;

// Touching pairs beyond these get memory of their own.
btDefaultCollisionConstructionInfo UsualPairs()
{
    btDefaultCollisionConstructionInfo pools;
    pools.m_defaultMaxPersistentManifoldPoolSize = pools.m_defaultMaxCollisionAlgorithmPoolSize = 512;
    return pools;
}

// The library's world with all that it needs, in the order in which it has to be made.
struct LibraryWorld {
    btDefaultCollisionConfiguration configuration{UsualPairs()};
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld world{&dispatcher, &broadphase, &solver, &configuration};

    LibraryWorld()
    {
        world.setGravity(ToBullet(Physics::Gravity));
        // Only active objects get their bounds renewed by the world, so whoever moves a still one
        // has to do it, as MoveCollider does.
        world.setForceUpdateAllAabbs(false);
        broadphase.m_fupdates = 0; // or each step puts a hundredth of all still things into order again
        // The one for a body and what stands still, the other for two bodies.
        gCompoundChildShapePairCallback = gCompoundCompoundChildShapePairCallback =
            [](const btCollisionShape* one, const btCollisionShape* other) {
                // Returns whether the two parts may collide. The test for an empty list spares the
                // search for each pair of parts. The casts need each part's user pointer to be its
                // collider.
                return ignoredPairs.empty() ||
                       !Simulation::IsIgnored(*static_cast<Collider*>(one->getUserPointer()),
                                              *static_cast<Collider*>(other->getUserPointer()));
            };
    }
};

}

struct SimulationHooks {
    Loop::Hook before{Loop::Moment::BeforeSteps, 0, &Simulation::BeforeSteps};
    Loop::Hook step{Loop::Moment::PhysicsStep, 0, &Simulation::Step};
    Loop::Hook after{Loop::Moment::AfterSteps, 0, &Simulation::AfterSteps};
};
static const SimulationHooks hooks;

btDiscreteDynamicsWorld& Simulation::World()
{
    // Never destroyed: components may still leave it while the process ends.
    static LibraryWorld& made = *new LibraryWorld;
    return made.world;
}

void Simulation::Add(Body& body)
{
    bodies.push_back(&body);
    // A body that isn't felt gets an empty mask: it is still simulated, but Bullet pairs it with
    // nothing.
    if (body.isFelt)
        World().addRigidBody(body.body.get());
    else
        World().addRigidBody(body.body.get(), btBroadphaseProxy::DefaultFilter, 0);
}

void Simulation::Remove(Body& body)
{
    std::erase(bodies, &body);
    World().removeRigidBody(body.body.get());
}

// Things that stand still are known to the search for pairs only: in the world's own list each would cost
// something in every step.
void Simulation::AddStill(btRigidBody& still)
{
    if (still.isKinematicObject()) {
        World().addRigidBody(&still);
        return;
    }
    btVector3 min, max;
    still.getCollisionShape()->getAabb(still.getWorldTransform(), min, max);
    // The mask leaves out the group of still things, so they make pairs with bodies but not with
    // each other.
    still.setBroadphaseHandle(World().getBroadphase()->createProxy(
        min, max, still.getCollisionShape()->getShapeType(), &still, btBroadphaseProxy::StaticFilter,
        btBroadphaseProxy::AllFilter ^ btBroadphaseProxy::StaticFilter, World().getDispatcher()));
}

void Simulation::RemoveStill(btRigidBody& still)
{
    // Has to take the same branch as AddStill, so the kinematic flag must not change in between.
    if (still.isKinematicObject()) {
        World().removeRigidBody(&still);
        return;
    }
    btBroadphaseInterface& broadphase = *World().getBroadphase();
    // The pairs go first, since they refer to the proxy that is destroyed next.
    broadphase.getOverlappingPairCache()->cleanProxyFromPairs(still.getBroadphaseHandle(),
                                                              World().getDispatcher());
    broadphase.destroyProxy(still.getBroadphaseHandle(), World().getDispatcher());
    still.setBroadphaseHandle(nullptr);
}

void Physics::IgnorePair(const Collider& one, const Collider& other, bool ignore)
{
    // Erasing first keeps a pair from being listed twice, in either order, and is all that is
    // needed to end the ignoring.
    std::erase_if(ignoredPairs, [&](const auto& pair) {
        return !pair.first || !pair.second || (pair.first == &one && pair.second == &other) ||
               (pair.first == &other && pair.second == &one);
    });
    if (ignore)
        ignoredPairs.emplace_back(&one, &other);
}

void Physics::IgnoreBody(const Body& one, const Body& other, bool ignore)
{
    // Stores pairs of colliders, not of bodies: 2 against 3 gives 6 entries, and a collider added
    // later isn't covered.
    for (const Collider* own : one.Colliders())
        for (const Collider* met : other.Colliders())
            IgnorePair(*own, *met, ignore);
}

bool Simulation::IsIgnored(const Collider& one, const Collider& other)
{
    return std::ranges::any_of(ignoredPairs, [&](const auto& pair) {
        return (pair.first == &one && pair.second == &other) || (pair.first == &other && pair.second == &one);
    });
}

void Simulation::TakeMovedObjects()
{
    std::vector<Ref<SceneObject>>& moved = SceneObject::MovedObjects();
    for (const Ref<SceneObject> ref : moved) {
        SceneObject* object = ref.Get();
        if (!object || !object->IsActive())
            continue;
        // A value that isn't finite would spread from one body through bounds and contacts to
        // others.
        if (!Space::IsFinite(Vec3(object->ToWorld()[3])) || !Space::IsFinite(object->Rotation())) {
            Log::Error("{} was moved to no valid place: physics leaves it where it was", object->Path());
            continue;
        }
        for (Component* component : object->AllComponents())
            if (component->GetKind().IsA(*kindOf<Collider>))
                MoveCollider(static_cast<Collider&>(*component));
        // Physics moves objects too, and those moves must not come back as orders from code.
        if (Body* body = object->Get<Body>(); body && body->body && body->WasMovedByCode())
            MoveBody(*body);
    }
    moved.clear();
}

void Simulation::MoveCollider(Collider& collider)
{
    if (!collider.node)
        return;
    // The node was made for one holder; with another, moving it isn't enough and it has to be made
    // anew.
    if (collider.node->body != Body::HolderOf(collider)) {
        collider.Refresh(); // it was taken off its body, or put on one
        return;
    }
    ColliderTree::Move(collider);
    // A collider with a rigid body of its own is moved in Bullet directly; one that is part of a
    // body changes that body's shape instead. Triggers change no body.
    if (btRigidBody* still = collider.node->still.get()) {
        still->setWorldTransform(collider.node->transform);
        World().updateSingleAabb(still);
    } else if (Body* body = collider.node->body; body && !collider.isTrigger)
        body->FollowCollider(collider);
}

void Simulation::MoveBody(Body& body)
{
    const Body::Stance wanted = body.ObjectStance();
    body.shownVersion = body.Object().PoseVersion();
    // Loose bodies are put where code wants them whatever the distance. A kinematic one that goes
    // 0.5 gets a way to follow, one that goes 3 is put there at once.
    const bool hasJumped = glm::distance(wanted.position, body.current.position) > LongestWay;
    if (!body.IsKinematic() || hasJumped) {
        body.Stand(wanted);
        return;
    }
    body.previous = body.current;
    body.current = wanted;
    if (isStepping) {
        // Written for this very step.
        body.previousTime = body.currentTime = 0;
        return;
    }
    const double frame = Clock::GameFrame();
    const double now = Clock::GameTime() - frame;
    // The way lasts one frame at most, even after a long rest. At time 10 with a frame of 0.02,
    // now is 9.98; if the last pose is from 9, the way begins at 9.96, not at 9, and so isn't
    // stretched over the rest.
    body.previousTime = std::max(body.currentTime, now - frame);
    body.currentTime = now;
}

void Simulation::BeforeSteps()
{
    TakeMovedObjects();
    // A whole part or more means that at least one step is due in this frame.
    isStepping = Loop::PartOfStep() >= 1;
    if (!isStepping)
        return;
    // AfterSteps left these bodies between two poses; code that runs within the step is to see
    // where they really are.
    for (Body* body : bodies)
        if (!body->IsKinematic() && body->isBetweenSteps)
            body->Show(body->current);
    TakeMovedObjects();
}

void Simulation::Step()
{
    TakeMovedObjects();
    // Frames and steps don't fall together, so kinematic bodies follow their way one frame late, but evenly.
    const double time = Clock::GameTime() - Clock::GameFrame() - Loop::PartOfStep() * Clock::PhysicsStep;
    // The velocity is kept now because the solver is about to change it.
    for (Body* body : bodies) {
        if (body->IsKinematic())
            body->FollowWay(time);
        else
            body->velocityBeforeStep = body->Velocity();
    }
    // With 0 substeps Bullet makes exactly one step of the given length and keeps no remainder of
    // its own; the loop does the counting.
    World().stepSimulation(Clock::PhysicsStep, 0, Clock::PhysicsStep);
    // Bodies at rest were not moved by the library and have no new pose to take.
    for (Body* body : bodies)
        if (!body->IsKinematic() && body->body->isActive())
            body->TakeStep();
    TakeMovedObjects();
    Contacts::Report();
    TriggerVisits::Look();
}

void Simulation::AfterSteps()
{
    TakeMovedObjects(); // what came into a trigger may have been put somewhere else
    isStepping = false;
    // What is left of a step sets how far between the last two poses each loose body is shown.
    for (Body* body : bodies)
        if (!body->IsKinematic())
            body->ShowBetweenSteps(Loop::PartOfStep());
}
