/*
 * Turns the colliders that stand still in the scene into walkable ground and opens it for
 * navigation. Collect takes the scene as it is; CollectWithPieces first puts up the templates of
 * all places for a moment, which Bake and IsUpToDate rely on. When the component starts, it opens
 * the ground baked beforehand, or bakes one on the spot.
 */
#include "engine/nav/NavGround.h"

#include "engine/content/Content.h"
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/nav/NavData.h"
#include "engine/nav/NavIslands.h"
#include "engine/nav/NavPiece.h"
#include "engine/nav/NavPlace.h"
#include "engine/nav/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/ColliderTree.h"
#include "engine/physics/CollisionMesh.h"
#include "engine/render/Mesh.h"

#include <algorithm>
#include <stdexcept>

KIND(NavGround, Component)
{
    FIELD(baked);
    FIELD(size);
    FIELD(roads);
}

struct NavGround::Source {
    NavGeometry geometry;
    std::vector<NavPieceInfo> pieces;
    Bounds within;

    // Default settings, and IsUpToDate has to pass the same ones to the digest, or the ground
    // would look outdated.
    NavData Bake() const { return NavData::Bake(geometry, {}, within, pieces); }
};

// Round things count as the box around them.
static void AddBox(NavGeometry& geometry, const Collider& collider, NavArea area, int piece)
{
    static const MeshData box = MakeBox();
    const Narrow::Place place = ColliderTree::PlaceOf(collider);
    btVector3 min, max;
    // Measured in the shape's own space and turned afterwards, so the box follows the collider's
    // rotation instead of growing around it. A shape from 0 to 2 m has its center at 1 m and gets
    // a scale of 2.
    place.shape.getAabb(btTransform::getIdentity(), min, max);
    Pose pose;
    pose.position = FromBullet(place.transform * ((min + max) / 2));
    pose.rotation = FromBullet(place.transform.getRotation());
    pose.scale = FromBullet(max - min);
    geometry.Add(box.positions, box.indices, Space::ToMatrix(pose), area, piece);
}

NavGround::Source NavGround::Collect() const
{
    Source source{.within = Bounds::Around(Object().Position(), size / 2.0f)};
    const std::vector<NavPiece*> pieces = Find::All<NavPiece>();
    const std::vector<NavPlace*> places = Find::All<NavPlace>();
    for (const NavPiece* piece : pieces) {
        const Vec3 position = piece->Object().Position();
        const auto place = std::ranges::find_if(places, [&position](const NavPlace* each) {
            return glm::distance(each->Object().Position(), position) < 0.5f;
        });
        // The number of the place serves as the choice: all templates put at the second place get
        // 1, which makes them rivals, so no tile is baked with two of them.
        source.pieces.push_back({piece->Object().Name(), position, int(place - places.begin())});
    }
    for (const Collider* collider : Find::All<Collider>()) {
        // What can move, or can be walked through, mustn't leave a mark in the ground.
        const bool standsStill =
            !collider->isTrigger && !collider->AttachedBody() && !collider->IsCharacter();
        if (!standsStill || !collider->IsActiveAndEnabled() || !collider->Shape())
            continue;
        const bool isRoad = std::ranges::any_of(roads, [collider](const Ref<SceneObject>& road) {
            return road && collider->Object().IsBelow(*road);
        });
        const NavArea kind = isRoad ? NavArea::Road : NavArea::Path;
        const auto owner = std::ranges::find(pieces, collider->Object().GetAbove<NavPiece>());
        // The position in pieces is also that in source.pieces, and so the piece's bit in the
        // tiles.
        const int piece = owner == pieces.end() ? NavGeometry::NoPiece : int(owner - pieces.begin());
        // Only a concave mesh gives its real triangles; a convex one becomes a box too.
        if (const auto* mesh = dynamic_cast<const MeshCollider*>(collider); mesh && !mesh->isConvex)
            source.geometry.Add(mesh->mesh->Corners(), mesh->mesh->Indices(), mesh->Object().ToWorld(), kind,
                                piece);
        else
            AddBox(source.geometry, *collider, kind, piece);
    }
    return source;
}

// Changes the scene for a moment although it is const: pieces that stand already are switched off,
// so that only those from the templates are collected, and are switched on again at the end.
NavGround::Source NavGround::CollectWithPieces() const
{
    std::vector<Ref<SceneObject>> standing, placed;
    for (const NavPiece* piece : Find::All<NavPiece>())
        standing.emplace_back(&piece->Object())->SetActive(false);
    for (const NavPlace* place : Find::All<NavPlace>())
        for (const std::string& path : place->templates) {
            const SceneObject* model = Content::Template(path);
            // Without a NavPiece, its triangles would count as ground that is always there.
            if (!model || !model->GetBelow<NavPiece>(true))
                throw std::runtime_error(path + ": a template for a NavPlace, and it has no NavPiece");
            placed.push_back(model->Instantiate(place->Object().Position(), place->Object().Rotation()));
        }
    Source source = Collect();
    for (const Ref<SceneObject>& object : placed)
        object->Destroy();
    for (const Ref<SceneObject>& object : standing)
        object->SetActive(true);
    return source;
}

NavData NavGround::Bake() const
{
    NavData data = CollectWithPieces().Bake();
    RemoveIslands(data);
    return data;
}

// Compares digests only, so it costs the collecting but no bake. Without baked ground the answer
// is false.
bool NavGround::IsUpToDate() const
{
    const Source source = CollectWithPieces();
    return baked && baked->digest == NavData::DigestOf(source.geometry, {}, source.within);
}

void NavGround::OnStarted()
{
    if (baked)
        Navigation::Open(baked);
    else
        Navigation::Open(Collect().Bake());
}

void NavGround::OnDestroyed()
{
    Navigation::Close();
}
