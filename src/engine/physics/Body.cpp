/*
 * Keeps a scene object and its Bullet body in step. While the component is enabled there is a
 * compound shape made of its colliders and a rigid body in the simulation; otherwise body is null,
 * and the setters only store values that OnEnabled applies later. For a dynamic body TakeStep
 * reads the simulated pose and ShowBetweenSteps blends the last two for display, while FollowWay
 * leads a kinematic body along the poses that code gave it. The simulated origin is the centre of
 * mass, so poses are shifted by centerOfMass on their way between object and body.
 */
#include "engine/physics/Body.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "engine/physics/ColliderTree.h"
#include "engine/physics/Joint.h"
#include "engine/physics/Simulation.h"

KIND(Body, Component)
{
    FIELD(mass);
    FIELD(drag);
    FIELD(angularDrag);
    FIELD(isKinematic);
    FIELD(usesGravity);
    FIELD(lockedPosition);
    FIELD(lockedRotation);
}

Body::Body() = default;
Body::~Body() = default;

// The body has to exist before the colliders are refreshed, since HolderOf passes over bodies that
// have none.
void Body::OnEnabled()
{
    shape = std::make_unique<btCompoundShape>();
    body = std::make_unique<btRigidBody>(btRigidBody::btRigidBodyConstructionInfo(0, nullptr, shape.get()));
    body->setUserPointer(this);
    body->setSleepingThresholds(0.1f, 0.15f); // slower than anything that is meant to move

    // Colliders that came alive before their body stood still on their own.
    for (Collider* collider : Object().GetAllBelow<Collider>())
        if (HolderOf(*collider) == this)
            collider->Refresh();
    // The body was made with mass 0, and without colliders nothing else would give it its real
    // one.
    ResetInertia();
    ApplySettings();
    // Comes after the colliders, because they decide the centre of mass that the stance is taken
    // from.
    Stand(ObjectStance());
    Simulation::Add(*this);
    Object().WatchPose(true);
    shownVersion = Object().PoseVersion();
}

// Joints and the simulation let go while the body still exists. It is gone before the colliders
// are refreshed, so that HolderOf no longer finds it and looks further up.
void Body::OnDisabled()
{
    Joint::LetGoOf(*this);
    Simulation::Remove(*this);
    colliders.clear();
    body.reset();
    shape.reset();
    for (Collider* collider : Object().GetAllBelow<Collider>(true))
        if (collider->node && collider->node->body == this) {
            collider->node->body = nullptr;
            collider->Refresh();
        }
}

// Climbs from the collider's own object through its parents and takes the first body that is
// simulated. Null means that the collider belongs to no body, which is always so for characters.
Body* Body::HolderOf(const Collider& collider)
{
    if (collider.IsCharacter())
        return nullptr;
    for (const SceneObject* object = &collider.Object(); object; object = object->Parent())
        if (Body* found = object->Get<Body>(); found && found->body)
            return found;
    return nullptr;
}

void Body::SetMass(float newMass)
{
    mass = newMass;
    ResetInertia();
}

void Body::SetDrag(float newDrag)
{
    drag = newDrag;
    ApplySettings();
}

void Body::SetAngularDrag(float newDrag)
{
    angularDrag = newDrag;
    ApplySettings();
}

void Body::SetKinematic(bool kinematic)
{
    if (isKinematic == kinematic)
        return;
    isKinematic = kinematic;
    if (!body)
        return;
    ResetInertia();
    ApplySettings();
    Stand(ObjectStance());
    // Equal times make the way zero long, so FollowWay takes the current stance instead of
    // blending with an old one.
    previousTime = currentTime = 0;
    isBetweenSteps = false;
    shownVersion = Object().PoseVersion();
    // It joins again as its new kind, after ResetInertia has changed its mass and flags.
    Simulation::Remove(*this);
    Simulation::Add(*this);
}

void Body::SetUsesGravity(bool uses)
{
    usesGravity = uses;
    ApplySettings();
}

void Body::SetFelt(bool felt)
{
    // The new value is stored even when there is no body to add again.
    if (std::exchange(isFelt, felt) == felt || !body)
        return;
    Simulation::Remove(*this);
    Simulation::Add(*this);
}

void Body::SetLockedPosition(const Vec3& axes)
{
    lockedPosition = axes;
    ApplySettings();
}

void Body::SetLockedRotation(const Vec3& axes)
{
    lockedRotation = axes;
    ApplySettings();
}

// Hands over all stored settings together, whichever of them changed. A drag of 1 becomes a
// damping of 0.63, since exp(-1) leaves 0.37 of the speed after a second; a negative drag counts
// as 0.
void Body::ApplySettings()
{
    if (!body)
        return;
    // The library wants the part of the speed that is gone after a second.
    body->setDamping(1 - std::exp(-std::max(drag, 0.0f)), 1 - std::exp(-std::max(angularDrag, 0.0f)));
    body->setLinearFactor(ToBullet(Vec3(1) - lockedPosition));
    body->setAngularFactor(ToBullet(Vec3(1) - lockedRotation));
    body->setGravity(ToBullet(usesGravity ? Physics::Gravity : Vec3(0)));
    // Otherwise Bullet puts the world's gravity in place of this one when the body is added.
    body->setFlags(body->getFlags() | BT_DISABLE_WORLD_GRAVITY);
    body->activate(true);
}

void Body::AddCollider(Collider& collider)
{
    if (!body)
        return;
    colliders.push_back(&collider);
    // The place is only provisional: a new collider can shift the centre of mass, so
    // PlaceColliders works out all of them anew.
    shape->addChildShape(btTransform::getIdentity(), collider.shape.get());
    PlaceColliders();
    ResetInertia();
    // A body has a single friction and bounce, so the collider added last decides them for the
    // whole.
    body->setFriction(collider.friction);
    body->setRestitution(collider.bounce);
}

void Body::RemoveCollider(Collider& collider)
{
    if (!body || std::erase(colliders, &collider) == 0)
        return;
    shape->removeChildShape(collider.shape.get());
    PlaceColliders();
    ResetInertia();
}

void Body::PlaceColliders()
{
    const btTransform toBody = ToBullet(Object().Position(), Object().Rotation()).inverse();
    const int count = shape->getNumChildShapes();
    // A centre that was set by code stays, whatever colliders come or go.
    if (!hasOwnCenterOfMass) {
        // The middle of the colliders' boxes, each counted by its volume.
        btVector3 sum(0, 0, 0);
        btScalar volume = 0;
        for (const Collider* collider : colliders) {
            btVector3 min, max;
            collider->shape->getAabb(toBody * collider->node->transform, min, max);
            const btVector3 size = max - min;
            // A flat box has no volume, and the small minimum keeps it in the sum and the division
            // below valid. Parts of 1 and 3 with their middles at x = 0 and x = 4 put the centre
            // at 3.
            const btScalar part = std::max(size.x() * size.y() * size.z(), btScalar(1e-6));
            sum += (min + max) * (part / 2);
            volume += part;
        }
        TakeCenterOfMass(volume > 0 ? FromBullet(sum / volume) : Vec3(0));
    }
    for (int i = 0; i < count; ++i) {
        const auto* collider = static_cast<const Collider*>(shape->getChildShape(i)->getUserPointer());
        btTransform place = toBody * collider->node->transform;
        place.setOrigin(place.getOrigin() - ToBullet(centerOfMass));
        // The false puts off the outer box, which is worked out once after the loop rather than
        // for each child.
        shape->updateChildTransform(i, place, false);
    }
    shape->recalculateLocalAabb();
    // Without a handle the body isn't in the world yet, and there is no box to update.
    if (body->getBroadphaseHandle())
        Simulation::World().updateSingleAabb(body.get());
}

void Body::ResetInertia()
{
    if (!body)
        return;
    // Bullet reads a mass of 0 as immovable, so a dynamic body keeps at least 0.001.
    const btScalar simulated = isKinematic ? 0 : std::max(mass, 0.001f);
    btVector3 inertia(0, 0, 0);
    // With no colliders there is no shape to take the inertia from, so a tenth of the mass stands
    // in: 1 about each axis for a mass of 10. Bullet treats an inertia of 0 as unable to turn.
    if (simulated > 0 && shape->getNumChildShapes() > 0)
        shape->calculateLocalInertia(simulated, inertia);
    else if (simulated > 0)
        inertia = btVector3(1, 1, 1) * (simulated * 0.1f);
    body->setMassProps(simulated, inertia);
    body->updateInertiaTensor();
    // The library takes everything without mass for something that never moves.
    const int others = body->getCollisionFlags() &
                       ~(btCollisionObject::CF_KINEMATIC_OBJECT | btCollisionObject::CF_STATIC_OBJECT);
    body->setCollisionFlags(others | (isKinematic ? btCollisionObject::CF_KINEMATIC_OBJECT : 0));
}

void Body::SetCenterOfMass(const Vec3& local)
{
    hasOwnCenterOfMass = true;
    TakeCenterOfMass(local);
    if (!body)
        return;
    PlaceColliders();
    ResetInertia();
}

// The simulated body stands at its centre of mass, so it moves, and what it carries stays.
void Body::TakeCenterOfMass(const Vec3& local)
{
    const Vec3 shift = local - centerOfMass;
    // Shifts below a hundredth of a millimetre are rounding, and not worth losing the joints for.
    if (glm::dot(shift, shift) < 1e-10f)
        return;
    centerOfMass = local;
    if (!body)
        return;
    // Bullet keeps a joint's anchors relative to the centre of mass, so they would end up
    // elsewhere after the shift.
    Joint::LetGoOf(*this);
    // Both stances move by the shift turned into the world, so that Show still finds the object
    // where it was.
    previous.position += previous.rotation * shift;
    current.position += current.rotation * shift;
    const btTransform transform = ToBullet(current.position, current.rotation);
    body->setWorldTransform(transform);
    body->setInterpolationWorldTransform(transform);
}

Vec3 Body::WorldCenterOfMass() const
{
    return Object().Position() + Object().Rotation() * centerOfMass;
}

void Body::FollowCollider(const Collider& collider)
{
    const btTransform toBody = ToBullet(Object().Position(), Object().Rotation()).inverse();
    for (int i = 0; i < shape->getNumChildShapes(); ++i) {
        if (shape->getChildShape(i) != collider.shape.get())
            continue;
        const btTransform& known = shape->getChildTransform(i);
        btTransform place = toBody * collider.node->transform;
        place.setOrigin(place.getOrigin() - ToBullet(centerOfMass));
        // The dot product is the cosine of half the angle between them, so this notices turns
        // above about half a degree. Its sign is dropped because a quaternion and its negative are
        // the same turn. The distance below is squared: 1e-6 is a millimetre.
        const bool hasTurned = std::abs(known.getRotation().dot(place.getRotation())) < 0.99999f;
        if (hasTurned || known.getOrigin().distance2(place.getOrigin()) > 1e-6f)
            PlaceColliders();
        return;
    }
}

// --- the pose ----------------------------------------------------------------------------------------------

Body::Stance Body::ObjectStance() const
{
    return {WorldCenterOfMass(), Object().Rotation()};
}

// With both stances equal there is nothing to blend, so the object won't glide over from its old
// place. Velocities stay as they are.
void Body::Stand(const Stance& stance)
{
    previous = current = stance;
    const btTransform transform = ToBullet(stance.position, stance.rotation);
    body->setWorldTransform(transform);
    body->setInterpolationWorldTransform(transform);
    body->activate(true);
}

// The new version is noted after the write, so WasMovedByCode doesn't take it for a change made by
// others.
void Body::Show(const Stance& stance)
{
    Object().SetPositionAndRotation(stance.position - stance.rotation * centerOfMass, stance.rotation);
    Object().ToWorld(); // read, so that the next change is noticed
    shownVersion = Object().PoseVersion();
}

bool Body::WasMovedByCode() const
{
    return Object().PoseVersion() != shownVersion;
}

// Finds where the body was at the given time between the last two frames: with frames at 1.00 and
// 1.02, a time of 1.01 gives a part of 0.5. It never goes beyond the newest pose.
void Body::FollowWay(double time)
{
    const double length = currentTime - previousTime;
    // A step may reach back beyond the frame before: its way is then drawn out backwards.
    const float part = length > 0 ? std::clamp(float((time - previousTime) / length), -2.0f, 1.0f) : 1;
    const btTransform wanted = ToBullet(glm::mix(previous.position, current.position, part),
                                        glm::slerp(previous.rotation, current.rotation, part));
    const btTransform& before = body->getWorldTransform();
    // Left alone when it rests, so that it can fall asleep. The velocity is checked too, because
    // Bullet derives it from the movement and needs one more step in place to bring it to zero.
    if (wanted == before && body->getLinearVelocity().isZero()) {
        velocityBeforeStep = Vec3(0);
        return;
    }
    // The speed that covers this way within one physics step.
    velocityBeforeStep = FromBullet(wanted.getOrigin() - before.getOrigin()) / float(Clock::PhysicsStep);
    body->setWorldTransform(wanted);
    body->activate(true);
}

void Body::TakeStep()
{
    const btTransform& transform = body->getWorldTransform();
    const Stance next{FromBullet(transform.getOrigin()), FromBullet(transform.getRotation())};
    // A pose that isn't finite would spread to the object and everything that touches it. The last
    // but one stance is known to be good, and the speeds go too, as they may be just as broken.
    if (!Space::IsFinite(next.position) || !Space::IsFinite(next.rotation)) {
        Log::Error("{} was thrown out of the world: it is put back", Object().Path());
        body->clearForces();
        body->setLinearVelocity({0, 0, 0});
        body->setAngularVelocity({0, 0, 0});
        Stand(previous);
        return;
    }
    previous = current;
    current = next;
    Show(current);
    isBetweenSteps = false;
}

void Body::ShowBetweenSteps(float part)
{
    // A body at rest costs nothing here, unless the object was last shown between two poses: then
    // it is put exactly on the current one first.
    if (!body->isActive() && !isBetweenSteps)
        return;
    isBetweenSteps = body->isActive();
    if (isBetweenSteps)
        Show({glm::mix(previous.position, current.position, part),
              glm::slerp(previous.rotation, current.rotation, part)});
    else
        Show(current);
}

// --- velocities and forces ---------------------------------------------------------------------------------

Vec3 Body::Velocity() const
{
    return body ? FromBullet(body->getLinearVelocity()) : Vec3(0);
}

void Body::SetVelocity(const Vec3& velocity)
{
    // A kinematic body gets its speed from its way, and a value that isn't finite would ruin the
    // simulation.
    if (!body || isKinematic || !Space::IsFinite(velocity))
        return;
    body->setLinearVelocity(ToBullet(velocity));
    body->activate(true);
}

Vec3 Body::AngularVelocity() const
{
    return body ? FromBullet(body->getAngularVelocity()) : Vec3(0);
}

void Body::SetAngularVelocity(const Vec3& velocity)
{
    if (!body || isKinematic || !Space::IsFinite(velocity))
        return;
    body->setAngularVelocity(ToBullet(velocity));
    body->activate(true);
}

// Adds what the turning contributes: at 2 radians a second, a point 3 metres from the axis gains 6
// metres a second across it.
Vec3 Body::VelocityAt(const Vec3& worldPoint) const
{
    return Velocity() + glm::cross(AngularVelocity(), worldPoint - WorldCenterOfMass());
}

void Body::AddForce(const Vec3& force)
{
    if (!body)
        return;
    // Bullet's own force calls don't wake a sleeping body, and it would ignore the push.
    body->activate(true);
    body->applyCentralForce(ToBullet(force));
}

// Changes the speed at once, by impulse over mass: 10 on a mass of 5 gives 2 metres a second.
void Body::AddImpulse(const Vec3& impulse)
{
    if (!body)
        return;
    body->activate(true);
    body->applyCentralImpulse(ToBullet(impulse));
}

void Body::AddTorque(const Vec3& torque)
{
    if (!body)
        return;
    body->activate(true);
    body->applyTorque(ToBullet(torque));
}

void Body::Wake()
{
    if (body)
        body->activate(true);
}

bool Body::IsAwake() const
{
    return body && body->isActive();
}
