#include "engine/render/Tube.h"

#include "engine/core/Members.h"
#include "engine/render/Collector.h"

#include <algorithm>
#include <cmath>

KIND(Tube, Drawable)
{
    FIELD(radius);
    FIELD(endRadius);
}

void Tube::Make()
{
    const size_t rings = middles.size();
    corners.name = "Tube";
    corners.positions.resize(rings * Sides);
    corners.normals.resize(rings * Sides);
    for (uint32_t ring = 0; ring + 1 < rings; ++ring)
        for (uint32_t side = 0; side < Sides; ++side) {
            const uint32_t a = ring * Sides + side, b = ring * Sides + (side + 1) % Sides;
            for (const uint32_t corner :
                 {a, a + uint32_t(Sides), b, b, a + uint32_t(Sides), b + uint32_t(Sides)})
                corners.indices.push_back(corner);
        }
    corners.parts = {{0, uint32_t(corners.indices.size()), ""}};
}

// A ring at each point, which moves a little to the inside of its bend, and one between two of them.
void Tube::Round(std::span<const Vec3> through)
{
    const size_t last = through.size() - 1;
    middles.resize(2 * last + 1);
    middles.front() = through.front();
    middles.back() = through.back();
    for (size_t i = 0; i < last; ++i)
        middles[2 * i + 1] = (through[i] + through[i + 1]) / 2.0f;
    for (size_t i = 1; i < last; ++i)
        middles[2 * i] = (through[i - 1] + 6.0f * through[i] + through[i + 1]) / 8.0f;
}

static Vec3 Normalized(const Vec3& way, const Vec3& otherwise)
{
    const float length = glm::length(way);
    return length > 1e-4f ? way / length : otherwise;
}

// Each ring is turned as the one before it, so that the tube isn't wrung.
void Tube::Bend(std::span<const Vec3> through)
{
    Round(through);
    if (corners.positions.empty())
        Make();
    const size_t last = middles.size() - 1;
    Vec3 along = -Space::Up;
    Vec3 out = Normalized(glm::cross(along, middles[last] - middles[0]), Space::Right);
    for (size_t i = 0; i <= last; ++i) {
        along = Normalized(middles[std::min(i + 1, last)] - middles[i > 0 ? i - 1 : 0], along);
        out = Normalized(out - along * glm::dot(out, along),
                         Normalized(glm::cross(along, Space::Up), Space::Right));
        const Vec3 across = glm::cross(along, out);
        const float part = float(i) / float(last), thick = glm::mix(radius, endRadius, part * part);
        for (size_t side = 0; side < Sides; ++side) {
            const float angle = 6.2832f * float(side) / Sides;
            const Vec3 normal = out * std::cos(angle) + across * std::sin(angle);
            corners.normals[i * Sides + side] = normal;
            corners.positions[i * Sides + side] = middles[i] + normal * thick;
        }
    }
    bounds = Bounds::Around(corners.positions);
    isBent = true;
}

void Tube::Collect(Collector& collector)
{
    if (corners.positions.empty())
        return;
    if (!mesh)
        mesh = Mesh::Make(corners);
    else if (mesh->IsReady() && std::exchange(isBent, false))
        mesh->MoveCorners(corners);
    static const Mat4 here(1);
    collector.Add(*this, {mesh.get(), mesh.get(), &here, bounds});
}
