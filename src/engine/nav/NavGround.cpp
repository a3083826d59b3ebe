#include "engine/nav/NavGround.h"

#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/nav/NavData.h"
#include "engine/nav/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/ColliderTree.h"
#include "engine/physics/CollisionMesh.h"
#include "engine/render/Mesh.h"

KIND(NavGround, Component)
{
    FIELD(size);
}

// Round things count as the box around them.
static void AddBox(NavGeometry& geometry, const Collider& collider)
{
    static const MeshData box = MakeBox();
    const Narrow::Place place = ColliderTree::PlaceOf(collider);
    btVector3 min, max;
    place.shape.getAabb(btTransform::getIdentity(), min, max);
    Pose pose;
    pose.position = FromBullet(place.transform * ((min + max) / 2));
    pose.rotation = FromBullet(place.transform.getRotation());
    pose.scale = FromBullet(max - min);
    geometry.Add(box.positions, box.indices, Space::ToMatrix(pose));
}

void NavGround::OnStarted()
{
    const Vec3 middle = Object().Position();
    const Bounds area = Bounds::Around(middle, size / 2.0f);
    NavGeometry geometry;
    for (const Collider* collider : Find::All<Collider>()) {
        const bool standsStill =
            !collider->isTrigger && !collider->AttachedBody() && !collider->IsCharacter();
        if (!standsStill || !collider->Shape())
            continue;
        if (const MeshCollider* mesh = dynamic_cast<const MeshCollider*>(collider); mesh && !mesh->isConvex)
            geometry.Add(mesh->mesh->Corners(), mesh->mesh->Indices(), mesh->Object().ToWorld());
        else
            AddBox(geometry, *collider);
    }
    Navigation::Open(NavData::Bake(geometry, {}, area));
}

void NavGround::OnDestroyed()
{
    Navigation::Close();
}
