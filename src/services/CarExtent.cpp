/*
 * Measures a car along the gantry's axes by projecting the world box of each of its colliders and
 * keeping the outermost values.
 */
#include "services/CarExtent.h"

#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"

#include <algorithm>
#include <limits>

std::optional<CarExtent> CarExtent::Of(const SceneObject& car, const GantryAxes& axes)
{
    const Body* body = car.Get<Body>();
    if (!body || body->Colliders().empty())
        return std::nullopt;
    constexpr float Most = std::numeric_limits<float>::max();
    // Starts inside out, so that the first box sets both ends.
    CarExtent extent{Most, -Most, Most, -Most, Most, -Most};
    for (const Collider* collider : body->Colliders()) {
        const Bounds box = collider->WorldBounds();
        const auto widen = [&box](float& low, float& high, const Vec3& direction, const Vec3& from) {
            const float middle = glm::dot(box.Center() - from, direction);
            // Half sizes (1, 0.7, 2) along (0.6, 0, 0.8) give 0.6 + 1.6 = 2.2.
            const float half = glm::dot(box.HalfSize(), glm::abs(direction));
            low = std::min(low, middle - half);
            high = std::max(high, middle + half);
        };
        widen(extent.minA, extent.maxA, axes.across, axes.centre);
        widen(extent.minL, extent.maxL, axes.along, axes.centre);
        // Measured from the world's origin, not the gantry's centre, so these are absolute
        // heights.
        widen(extent.minY, extent.maxY, Space::Up, Vec3(0));
    }
    return extent;
}
