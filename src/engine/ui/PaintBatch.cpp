/*
 * Turns the quads of interface meshes into one list of vertices in canvas space and divides it
 * into draws. Without masks, Add writes the corners straight into the list; with masks, CutAndAdd
 * cuts each quad to the pieces of the last mask, goes on with the remaining masks, and AddPolygon
 * makes quads of what is left. Draws are ranges of quads, so vertices have to grow by fours.
 */
#include "engine/ui/PaintBatch.h"

#include <algorithm>

namespace {

// What the shader reads as the kind of ink: that of a sprite, or of a picture that isn't in the atlas.
float InkOf(UiInk ink, bool isFree)
{
    switch (ink) {
    case UiInk::Sprite:
        return isFree ? 2 : 0;
    case UiInk::Glyph:
        return 1;
    case UiInk::Shape:
        return isFree ? 4 : 3;
    }
    return 0;
}

uint32_t Pack(const Color& color, float alpha)
{
    // Adding 0.5 rounds to the nearest byte: 0.5 becomes 128.
    const auto byte = [](float value) { return uint32_t(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); };
    return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a * alpha) << 24;
}

PaintVertex Between(const PaintVertex& from, const PaintVertex& to, float part)
{
    PaintVertex vertex = from;
    vertex.position = glm::mix(from.position, to.position, part);
    vertex.uv = glm::mix(from.uv, to.uv, part);
    vertex.maskUv = glm::mix(from.maskUv, to.maskUv, part);
    return vertex;
}

// Keeps what lies to the right of the line from `a` to `b`, as the inside of a clockwise piece does.
void Cut(std::vector<PaintVertex>& polygon, const Vec3& a, const Vec3& b)
{
    // Points to the right of the way from a to b. For an edge going up from (0, 0) to (0, 10) it
    // is (10, 0), so a point at x = 3 has depth 30 and is kept.
    const Vec2 inwards(b.y - a.y, a.x - b.x);
    const auto depth = [&](const PaintVertex& vertex) {
        return glm::dot(Vec2(vertex.position - a), inwards);
    };
    if (std::ranges::all_of(polygon, [&](const PaintVertex& vertex) { return depth(vertex) >= 0; }))
        return;
    std::array<PaintVertex, 16> kept;
    size_t count = 0;
    // One corner adds at most two vertices, so the loop stops while there is still room for both.
    for (size_t i = 0; i < polygon.size() && count + 2 <= kept.size(); ++i) {
        const PaintVertex& from = polygon[i];
        const PaintVertex& to = polygon[(i + 1) % polygon.size()];
        const float start = depth(from), end = depth(to);
        if (start >= 0)
            kept[count++] = from;
        // The edge crosses the line here. Depths 30 and -10 put the new corner at 30 / 40 = 0.75
        // of the way.
        if ((start >= 0) != (end >= 0))
            kept[count++] = Between(from, to, start / (start - end));
    }
    polygon.assign(kept.begin(), kept.begin() + ptrdiff_t(count));
}

// The mask's picture lies evenly over the piece.
Vec2 UvIn(const MaskPiece& piece, const Vec3& point)
{
    const Vec2 up = Vec2(piece.corners[1] - piece.corners[0]),
               right = Vec2(piece.corners[3] - piece.corners[0]);
    const Vec2 place = Vec2(point - piece.corners[0]);
    // Expresses the point in parts of the piece's right and up edges, which also works for turned
    // pieces. Zero means that the piece has collapsed and has no such parts.
    const float area = right.x * up.y - right.y * up.x;
    if (area == 0)
        return piece.uvs[0];
    const float x = (place.x * up.y - place.y * up.x) / area,
                y = (right.x * place.y - right.y * place.x) / area;
    return piece.uvs[0] + (piece.uvs[3] - piece.uvs[0]) * x + (piece.uvs[1] - piece.uvs[0]) * y;
}

}

void PaintBatch::Clear()
{
    vertices.clear();
    draws.clear();
}

void PaintBatch::BeginDraw(int layer)
{
    draws.push_back({nullptr, uint32_t(vertices.size() / 4), 0, layer});
}

void PaintBatch::Add(const UiMesh& mesh, const Mat4& toCanvas, float alpha,
                     std::span<const std::vector<MaskPiece>> masks)
{
    if (mesh.vertices.empty() || alpha <= 0)
        return;
    const bool isFree = mesh.texture;
    // Atlas pictures and glyphs join any draw, and a draw without a texture of its own can still
    // take one. Only a second, different texture needs a new draw.
    if (draws.empty() || (isFree && draws.back().texture && draws.back().texture != mesh.texture))
        BeginDraw(draws.empty() ? 0 : draws.back().layer);
    if (isFree)
        draws.back().texture = mesh.texture;

    // Sized before any reference is taken, since growing later would leave the references held by
    // CutAndAdd dangling. Each depth of masks has a polygon of its own, and one more holds the
    // uncut quad.
    if (spare.size() <= masks.size())
        spare.resize(masks.size() + 1);
    Polygon& polygon = masks.empty() ? vertices : spare[masks.size()];
    for (size_t quad = 0; quad + 4 <= mesh.vertices.size(); quad += 4) {
        const UiVertex* corners = &mesh.vertices[quad];
        if (std::all_of(corners, corners + 4, [](const UiVertex& corner) { return corner.color.a <= 0; }))
            continue;
        if (!masks.empty())
            polygon.clear();
        for (size_t i = quad; i < quad + 4; ++i) {
            const UiVertex& corner = mesh.vertices[i];
            // A maskUv of -1 stands until a mask with a shape sets it.
            polygon.push_back({Vec3(toCanvas * Vec4(corner.position, 0, 1)), corner.uv,
                               Pack(corner.color, alpha), Vec2(-1), InkOf(corner.ink, isFree), corner.width});
        }
        if (!masks.empty())
            CutAndAdd(polygon, masks);
    }
    draws.back().quadCount = uint32_t(vertices.size() / 4) - draws.back().firstQuad;
}

void PaintBatch::CutAndAdd(Polygon& polygon, std::span<const std::vector<MaskPiece>> masks)
{
    if (masks.empty()) {
        AddPolygon(polygon);
        return;
    }
    // Each piece cuts its own copy, so a sprite mask of several quads can yield several polygons
    // from one quad.
    for (const MaskPiece& piece : masks.back()) {
        Polygon& inside = spare[masks.size() - 1];
        inside = polygon;
        for (size_t side = 0; side < 4 && inside.size() > 2; ++side)
            Cut(inside, piece.corners[side], piece.corners[(side + 1) % 4]);
        if (inside.size() < 3)
            continue;
        // The masks are worked through from the last to the first, so of several with a shape the
        // first one's uv remains.
        if (piece.hasShape)
            for (PaintVertex& vertex : inside)
                vertex.maskUv = UvIn(piece, vertex.position);
        CutAndAdd(inside, masks.first(masks.size() - 1));
    }
}

void PaintBatch::AddPolygon(const Polygon& polygon)
{
    // A fan about corner 0, two triangles to a quad. Five corners give 0 1 2 3 and 0 3 4 4; the
    // repeated corner makes the second quad a triangle. This needs a convex polygon, which cutting
    // a convex one by straight lines preserves.
    for (size_t i = 1; i + 1 < polygon.size(); i += 2)
        for (const size_t corner : {size_t(0), i, i + 1, std::min(i + 2, polygon.size() - 1)})
            vertices.push_back(polygon[corner]);
}
