// The shapes by which things touch: solid ones hold bodies up, triggers only tell who is inside.
//
// A solid collider belongs to the nearest body at or above its object that is on; without one it stands
// still, though code may move it. Fields that are changed while it is alive count from the next Refresh.
#pragma once

#include "engine/core/Bounds.h"
#include "engine/core/Component.h"

#include <memory>

class Body;
class CollisionMesh;
class btCollisionShape;
struct ColliderNode;
struct MeshData;

class Collider : public Component {
    MEMBERS_BY_NAME

public:
    bool isTrigger = false;
    float friction = 0.6f;
    float bounce = 0;

    Collider();
    ~Collider() override;

    void Refresh();

    // None while the collider is off.
    const btCollisionShape* Shape() const { return shape.get(); }
    Body* AttachedBody() const;
    bool IsCharacter() const; // the capsule of someone who walks by code
    Bounds WorldBounds() const;
    Vec3 ClosestPoint(const Vec3& worldPoint) const; // the point itself when it is inside

protected:
    void OnEnabled() override;
    void OnDisabled() override;

    // In the object's space without its scale. None, with a message, when the fields make no shape.
    virtual std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) = 0;
    virtual Vec3 Center() const { return Vec3(0); }

private:
    friend class Body;
    friend class ColliderTree;
    friend class Simulation;

    std::unique_ptr<btCollisionShape> shape;
    std::unique_ptr<ColliderNode> node; // its place in the world while it is on
};

class BoxCollider final : public Collider {
    MEMBERS_BY_NAME

public:
    Vec3 center{0};
    Vec3 size{1};

    bool Contains(const Vec3& worldPoint) const; // its faces included; also while it is off

protected:
    std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) override;
    Vec3 Center() const override { return center; }
};

class SphereCollider final : public Collider {
    MEMBERS_BY_NAME

public:
    Vec3 center{0};
    float radius = 0.5f;

protected:
    std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) override;
    Vec3 Center() const override { return center; }
};

class CapsuleCollider final : public Collider {
    MEMBERS_BY_NAME

public:
    Vec3 center{0};
    float radius = 0.5f;
    float height = 2; // with both caps
    int axis = 1;     // 0 x, 1 y, 2 z

protected:
    std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) override;
    Vec3 Center() const override { return center; }
};

// Not convex, it serves for what stands still or is moved by code only; triggers are made convex.
class MeshCollider final : public Collider {
    MEMBERS_BY_NAME

public:
    std::shared_ptr<const CollisionMesh> mesh;
    bool isConvex = false;

    void SetMesh(const MeshData& newMesh);

protected:
    std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) override;
};
