#include "engine/ui/UiMesh.h"

void UiMesh::AddQuad(const Vec2& min, const Vec2& max, const Vec2& uvMin, const Vec2& uvMax,
                     const Color& color, UiInk ink)
{
    vertices.push_back({min, uvMin, color, ink});
    vertices.push_back({{min.x, max.y}, {uvMin.x, uvMax.y}, color, ink});
    vertices.push_back({max, uvMax, color, ink});
    vertices.push_back({{max.x, min.y}, {uvMax.x, uvMin.y}, color, ink});
}
