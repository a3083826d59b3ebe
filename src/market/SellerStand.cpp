#include "market/SellerStand.h"

#include "engine/core/SceneObject.h"
#include "engine/nav/NavAgent.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "trading/CarSellerScript.h"
#include "trading/SellerCarSpawn.h"

#include <array>

static constexpr float SearchFrom = 16, SearchDepth = 12; // all markets lie near height 10

// None when the car comes to where the seller himself stands.
static SceneObject* CarPlaceOf(const SellerCarSpawn& seller)
{
    SceneObject* place = seller.CarSpawnLocation.Get();
    return place != &seller.Object() ? place : nullptr;
}

SellerStand SellerStand::Beside(const SellerCarSpawn& seller, const Vec3& slot)
{
    const Vec3 at(slot.x, 0, slot.z);
    SellerStand stand{at, Space::Yaw(slot.y), at};
    if (const SceneObject* place = CarPlaceOf(seller)) {
        const Quat toSeller = glm::inverse(seller.Object().Rotation());
        const Vec3 offset = toSeller * (place->Position() - seller.Object().Position());
        const Quat turn = toSeller * place->Rotation();
        stand.rotation = Space::Yaw(Space::ToEuler(stand.rotation * glm::inverse(turn)).y);
        stand.position -= stand.rotation * Vec3(offset.x, 0, offset.z);
        stand.car.y = offset.y;
    }
    return stand;
}

void SellerStand::PutOn(float ground)
{
    position.y += ground;
    car.y += ground;
}

void SellerStand::Take(SellerCarSpawn& seller) const
{
    SceneObject& person = seller.Object();
    if (NavAgent* agent = person.Get<NavAgent>(); agent && agent->IsActiveAndEnabled() && agent->IsOnMesh())
        agent->Warp(position);
    person.SetPositionAndRotation(position, rotation);
    if (SceneObject* place = CarPlaceOf(seller))
        place->SetPosition(car);
    if (auto* script = person.Get<Hearthforge::CarSellerScript>().Get())
        script->RememberFacing();
}

static bool IsGround(const Collider& collider)
{
    const Body* body = collider.AttachedBody();
    return (!body || body->IsKinematic()) && !collider.Object().GetAbove<SellerCarSpawn>(true);
}

float SellerGround(const Vec3& point, float fallback)
{
    std::array<RayHit, 32> hits;
    const std::span<RayHit> met(
        hits.data(), Physics::RayAll({point.x, SearchFrom, point.z}, Vec3(0, -1, 0), SearchDepth, hits));
    Physics::SortByDistance(met);
    for (const RayHit& hit : met)
        if (hit.collider && IsGround(*hit.collider))
            return hit.point.y;
    return fallback;
}
