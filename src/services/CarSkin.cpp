/*
 * Carries a line from the world into the space of the car's body, asks the model's collision mesh
 * for the first hit there, and carries point and normal back. One mesh is kept between calls and
 * replaced when another model is asked for.
 */
#include "services/CarSkin.h"

#include "engine/content/Content.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/CollisionMesh.h"
#include "state/cars/CarCustomization.h"

#include <fmt/format.h>

namespace Hearthforge {

// Whoever asks does so about one car for a while.
static const CollisionMesh* MeshOf(int32_t model)
{
    static std::shared_ptr<CollisionMesh> mesh;
    static int32_t last = -1;
    // The number is stored before the load, so a model that yields no mesh isn't tried again until
    // another has been asked for.
    if (std::exchange(last, model) != model)
        mesh = Content::Load<CollisionMesh>(fmt::format("cars/car{}", model));
    return mesh.get();
}

std::optional<CarSkin::Hit> CarSkin::FirstOn(const SceneObject& car, const Vec3& from, const Vec3& to)
{
    const CarCustomization& custom = *car.Get<CarCustomization>();
    const SceneObject& place = *custom.CarBodyColor->Parent();
    const CollisionMesh* mesh = MeshOf(custom.CarId);
    const auto hit = mesh ? mesh->FirstOn(place.PointToLocal(from), place.PointToLocal(to)) : std::nullopt;
    if (!hit)
        return std::nullopt;
    return Hit{place.PointToWorld(hit->point), place.DirectionToWorld(hit->normal)};
}

}
