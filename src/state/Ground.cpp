#include "state/Ground.h"

#include "engine/core/SceneObject.h"
#include "engine/nav/NavAgent.h"
#include "engine/physics/Body.h"
#include "engine/physics/CharacterMover.h"
#include "engine/physics/Physics.h"

#include <array>

bool Ground::Carries(const Collider& collider, Of kind)
{
    if (const Body* body = collider.AttachedBody())
        if (kind != Of::WhatStandsStill || !body->IsKinematic())
            return false;
    return !collider.Object().GetAbove<CharacterMover>(true) && !collider.Object().GetAbove<NavAgent>(true);
}

std::optional<Vec3> Ground::Below(const Vec3& point, float depth, Of kind, const SceneObject* except)
{
    const uint32_t layers = kind == Of::LandForCars ? Layers::ForBodies : Layers::ForRays;
    std::array<RayHit, 32> hits;
    const std::span<RayHit> met(hits.data(),
                                Physics::RayAll(point, Vec3(0, -1, 0), depth, hits, {.layers = layers}));
    Physics::SortByDistance(met);
    for (const RayHit& hit : met)
        if (hit.collider && Carries(*hit.collider, kind) &&
            !(except && hit.collider->Object().IsBelow(*except)))
            return hit.point;
    return std::nullopt;
}
