#include "engine/nav/NavGround.h"

#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/nav/NavData.h"
#include "engine/nav/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/ColliderTree.h"
#include "engine/physics/CollisionMesh.h"
#include "engine/render/Mesh.h"

#include <algorithm>

KIND(NavGround, Component)
{
    FIELD(size);
    FIELD(roads);
}

// Round things count as the box around them.
static void AddBox(NavGeometry& geometry, const Collider& collider, NavArea area)
{
    static const MeshData box = MakeBox();
    const Narrow::Place place = ColliderTree::PlaceOf(collider);
    btVector3 min, max;
    place.shape.getAabb(btTransform::getIdentity(), min, max);
    Pose pose;
    pose.position = FromBullet(place.transform * ((min + max) / 2));
    pose.rotation = FromBullet(place.transform.getRotation());
    pose.scale = FromBullet(max - min);
    geometry.Add(box.positions, box.indices, Space::ToMatrix(pose), area);
}

void NavGround::OnStarted()
{
    const Vec3 middle = Object().Position();
    const Bounds area = Bounds::Around(middle, size / 2.0f);
    NavGeometry geometry;
    for (const Collider* collider : Find::All<Collider>()) {
        const bool standsStill =
            !collider->isTrigger && !collider->AttachedBody() && !collider->IsCharacter();
        if (!standsStill || !collider->IsActiveAndEnabled() || !collider->Shape())
            continue;
        const bool isRoad = std::ranges::any_of(roads, [collider](const Ref<SceneObject>& road) {
            return road && collider->Object().IsBelow(*road);
        });
        const NavArea kind = isRoad ? NavArea::Road : NavArea::Path;
        if (const MeshCollider* mesh = dynamic_cast<const MeshCollider*>(collider); mesh && !mesh->isConvex)
            geometry.Add(mesh->mesh->Corners(), mesh->mesh->Indices(), mesh->Object().ToWorld(), kind);
        else
            AddBox(geometry, *collider, kind);
    }
    Navigation::Open(NavData::Bake(geometry, {}, area));
}

void NavGround::OnDestroyed()
{
    Navigation::Close();
}
