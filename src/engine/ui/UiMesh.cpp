#include "engine/ui/UiMesh.h"

#include <algorithm>

void UiMesh::AddQuad(const Vec2& min, const Vec2& max, const Vec2& uvMin, const Vec2& uvMax,
                     const Color& color, UiInk ink)
{
    vertices.push_back({min, uvMin, color, ink});
    vertices.push_back({{min.x, max.y}, {uvMin.x, uvMax.y}, color, ink});
    vertices.push_back({max, uvMax, color, ink});
    vertices.push_back({{max.x, min.y}, {uvMax.x, uvMin.y}, color, ink});
}

void UiMesh::Clip(const Vec2& min, const Vec2& max)
{
    for (size_t quad = 0; quad + 4 <= vertices.size(); quad += 4) {
        const UiVertex low = vertices[quad], high = vertices[quad + 2];
        for (size_t corner = quad; corner < quad + 4; ++corner)
            for (int axis = 0; axis < 2; ++axis) {
                float& place = vertices[corner].position[axis];
                const float length = high.position[axis] - low.position[axis];
                place = std::clamp(place, min[axis], max[axis]);
                const float part = length > 0 ? (place - low.position[axis]) / length : 0;
                vertices[corner].uv[axis] =
                    glm::mix(low.uv[axis], high.uv[axis], std::clamp(part, 0.0f, 1.0f));
            }
    }
}

void UiMesh::FindBounds()
{
    lowest = highest = vertices.empty() ? Vec2(0) : vertices.front().position;
    for (const UiVertex& vertex : vertices) {
        lowest = glm::min(lowest, vertex.position);
        highest = glm::max(highest, vertex.position);
    }
}
