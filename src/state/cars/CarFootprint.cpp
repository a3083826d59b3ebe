#include "state/cars/CarFootprint.h"

#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/physics/CollisionMesh.h"
#include "engine/physics/WheelCollider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedRenderer.h"

#include <algorithm>
#include <limits>

std::optional<Bounds> CarFootprint::TryGetColliderLocalBounds(const Collider& collider)
{
    if (const auto* box = dynamic_cast<const BoxCollider*>(&collider))
        return Bounds::Around(box->center, glm::abs(box->size) * 0.5f);
    if (const auto* mesh = dynamic_cast<const MeshCollider*>(&collider); mesh && mesh->mesh)
        return Bounds::Around(mesh->mesh->Corners());
    if (const auto* sphere = dynamic_cast<const SphereCollider*>(&collider))
        return Bounds::Around(sphere->center, Vec3(sphere->radius));
    if (const auto* capsule = dynamic_cast<const CapsuleCollider*>(&collider)) {
        Vec3 halfSize(capsule->radius);
        halfSize[std::clamp(capsule->axis, 0, 2)] = std::max(capsule->height / 2, capsule->radius);
        return Bounds::Around(capsule->center, halfSize);
    }
    return std::nullopt;
}

Bounds CarFootprint::GetLocalBounds(const SceneObject& car)
{
    const Body* body = car.Get<Body>();
    const Mat4 toCar = car.FromWorld();
    std::optional<Bounds> all;
    for (const Collider* collider : car.GetAllBelow<Collider>()) {
        const bool isOthers = body && collider->AttachedBody() != body;
        if (!collider->IsEnabled() || collider->isTrigger || isOthers ||
            dynamic_cast<const WheelCollider*>(collider))
            continue;
        const std::optional<Bounds> local = TryGetColliderLocalBounds(*collider);
        const Bounds bounds =
            local ? local->Moved(toCar * collider->Object().ToWorld()) : collider->WorldBounds().Moved(toCar);
        all = all ? all->Joined(bounds) : bounds;
    }
    return all.value_or(Default);
}

float CarFootprint::RestHeight(const SceneObject& car)
{
    static constexpr float Usual = 0.85f, Lowest = 0.3f, Highest = 1.6f;
    float bottom = std::numeric_limits<float>::max();
    for (const MeshRenderer* renderer : car.GetAllBelow<MeshRenderer>())
        if (renderer->IsEnabled() && !dynamic_cast<const SkinnedRenderer*>(renderer)) // not its driver
            bottom = std::min(bottom, renderer->WorldBounds().min.y);
    const float height = car.Position().y - bottom;
    return height >= Lowest && height <= Highest ? height : Usual;
}
