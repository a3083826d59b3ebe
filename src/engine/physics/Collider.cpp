#include "engine/physics/Collider.h"

#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/CharacterMover.h"
#include "engine/physics/ColliderTree.h"
#include "engine/physics/CollisionMesh.h"
#include "engine/physics/Narrow.h"
#include "engine/physics/Simulation.h"
#include "engine/render/ModelData.h"

#include <BulletCollision/CollisionShapes/btConvexHullShape.h>

KIND(Collider, Component)
{
    FIELD(isTrigger);
    FIELD(friction);
    FIELD(bounce);
}
KIND(BoxCollider, Collider)
{
    FIELD(center);
    FIELD(size);
}
KIND(SphereCollider, Collider)
{
    FIELD(center);
    FIELD(radius);
}
KIND(CapsuleCollider, Collider)
{
    FIELD(center);
    FIELD(radius);
    FIELD(height);
    FIELD(axis);
}
KIND(MeshCollider, Collider)
{
    FIELD(mesh);
    FIELD(isConvex);
}

Collider::Collider() = default;
Collider::~Collider() = default;

void Collider::OnEnabled()
{
    const Vec3 scale = glm::abs(Object().Scale());
    if (!Space::IsFinite(scale) || !Space::IsFinite(Object().Position())) {
        Log::Error("{} has no valid pose: its {} stays off", Object().Path(), GetKind().Name());
        return;
    }
    shape = MakeShape(scale);
    if (!shape)
        return;
    shape->setUserPointer(this);
    ColliderTree::Add(*this);
    node->body = Body::HolderOf(*this);
    Object().WatchPose(true);
    if (isTrigger)
        return;
    if (node->body) {
        node->body->AddCollider(*this);
        return;
    }
    if (Object().Layer() == Layers::Soft)
        return;
    btRigidBody::btRigidBodyConstructionInfo still(0, nullptr, shape.get());
    still.m_startWorldTransform = node->transform;
    still.m_friction = friction;
    still.m_restitution = bounce;
    node->still = std::make_unique<btRigidBody>(still);
    node->still->setUserPointer(this);
    if (IsCharacter())
        node->still->setCollisionFlags(btCollisionObject::CF_KINEMATIC_OBJECT);
    Simulation::AddStill(*node->still);
}

void Collider::OnDisabled()
{
    if (!node)
        return;
    if (node->still)
        Simulation::RemoveStill(*node->still);
    else if (node->body)
        node->body->RemoveCollider(*this);
    ColliderTree::Remove(*this);
    shape.reset();
}

void Collider::Refresh()
{
    if (!IsActiveAndEnabled())
        return;
    Collider::OnDisabled();
    Collider::OnEnabled();
}

Body* Collider::AttachedBody() const
{
    return node ? node->body : Body::HolderOf(*this);
}

bool Collider::IsCharacter() const
{
    return GetKind().IsA(*kindOf<CharacterMover>);
}

Bounds Collider::WorldBounds() const
{
    if (!node)
        return Bounds::Around(Object().Position(), Vec3(0));
    Simulation::TakeMovedObjects();
    btVector3 min, max;
    shape->getAabb(node->transform, min, max);
    return {FromBullet(min), FromBullet(max)};
}

Vec3 Collider::ClosestPoint(const Vec3& worldPoint) const
{
    if (!node)
        return worldPoint;
    Simulation::TakeMovedObjects();
    return Narrow::ClosestPoint({*shape, node->transform}, worldPoint);
}

bool BoxCollider::Contains(const Vec3& worldPoint) const
{
    const Vec3 fromCenter = glm::abs(Object().PointToLocal(worldPoint) - center);
    return glm::all(glm::lessThanEqual(fromCenter, size * 0.5f));
}

std::unique_ptr<btCollisionShape> BoxCollider::MakeShape(const Vec3& scale)
{
    return std::make_unique<btBoxShape>(ToBullet(glm::max(glm::abs(size) * scale * 0.5f, Vec3(0.001f))));
}

std::unique_ptr<btCollisionShape> SphereCollider::MakeShape(const Vec3& scale)
{
    return std::make_unique<btSphereShape>(radius * std::max({scale.x, scale.y, scale.z}));
}

std::unique_ptr<btCollisionShape> CapsuleCollider::MakeShape(const Vec3& scale)
{
    const int along = std::clamp(axis, 0, 2);
    const float across = std::max(scale[(along + 1) % 3], scale[(along + 2) % 3]);
    const float scaledRadius = radius * across;
    const float between = std::max(height * scale[along] - 2 * scaledRadius, 0.0f);
    if (along == 0)
        return std::make_unique<btCapsuleShapeX>(scaledRadius, between);
    if (along == 2)
        return std::make_unique<btCapsuleShapeZ>(scaledRadius, between);
    return std::make_unique<btCapsuleShape>(scaledRadius, between);
}

void MeshCollider::SetMesh(const MeshData& newMesh)
{
    const auto older =
        std::exchange(mesh, std::make_shared<CollisionMesh>(newMesh.positions, newMesh.indices));
    Refresh(); // until then the older one is still being touched
}

std::unique_ptr<btCollisionShape> MeshCollider::MakeShape(const Vec3& scale)
{
    if (!mesh || mesh->IsEmpty()) {
        Log::Error("{}: a mesh collider needs a mesh with triangles", Object().Path());
        return nullptr;
    }
    if (isConvex || isTrigger) {
        auto hull = std::make_unique<btConvexHullShape>();
        for (const Vec3& corner : mesh->Corners())
            hull->addPoint(ToBullet(corner * scale), false);
        hull->recalcLocalAabb();
        hull->optimizeConvexHull();
        hull->setMargin(0.005f);
        return hull;
    }
    return std::make_unique<btScaledBvhTriangleMeshShape>(mesh->Triangles(), ToBullet(scale));
}
