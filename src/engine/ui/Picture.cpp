/*
 * Builds the mesh of a picture: a plain quad or a nine-part frame, which may be partly filled and
 * may have a shadow and an outline below it. Build lets AddShape make the shape first, then puts
 * tinted copies of it underneath. The setters mark the graphic only when a value really changes.
 */
#include "engine/ui/Picture.h"

#include "engine/core/Members.h"
#include "engine/ui/Rectangle.h"

#include <algorithm>
#include <array>
#include <cmath>

KIND(Picture, Graphic)
{
    FIELD(sprite);
    FIELD(type);
    FIELD(fillAmount);
    FIELD(fillMethod);
    FIELD(fillStart);
    FIELD(fillDegrees);
    FIELD(fillsClockwise);
    FIELD(keepsAspect);
    FIELD(borderScale);
}

namespace {

using Corners = std::array<UiVertex, 4>;

// Nine quads: only the middle of the sprite stretches both ways, and its corners keep their size.
void AddFramed(UiMesh& mesh, const Sprite& sprite, float borderScale, const Vec2& min, const Vec2& max,
               const Color& color)
{
    // A frame wider than the element shrinks with it.
    Vec4 frame = sprite.border / std::max(borderScale, 0.01f);
    const Vec2 room = max - min;
    // Each axis shrinks for itself. Borders of 30 left and right on an element 30 wide give 30 /
    // 60 = 0.5, so each becomes 15 and they meet in the middle.
    const Vec2 fit =
        glm::min(Vec2(1), room / glm::max(Vec2(frame.x + frame.z, frame.y + frame.w), Vec2(0.01f)));
    frame *= Vec4(fit, fit);
    const Vec2 uvSize = (sprite.uvMax - sprite.uvMin) / glm::max(sprite.size, Vec2(1));
    const Vec2 places[4] = {min, min + Vec2(frame.x, frame.y), max - Vec2(frame.z, frame.w), max};
    // Taken from the sprite's full border, not the shrunken frame, so a narrow frame still shows
    // its whole corner, only smaller.
    const Vec2 uvs[4] = {sprite.uvMin, sprite.uvMin + Vec2(sprite.border.x, sprite.border.y) * uvSize,
                         sprite.uvMax - Vec2(sprite.border.z, sprite.border.w) * uvSize, sprite.uvMax};
    mesh.vertices.reserve(size_t(9 * 4));
    for (int y = 0; y < 3; ++y)
        for (int x = 0; x < 3; ++x)
            if (places[x + 1].x > places[x].x && places[y + 1].y > places[y].y)
                mesh.AddQuad({places[x].x, places[y].y}, {places[x + 1].x, places[y + 1].y},
                             {uvs[x].x, uvs[y].y}, {uvs[x + 1].x, uvs[y + 1].y}, color);
}

// The quad as a fan of triangles about its middle, from one angle to another.
void Fan(UiMesh& mesh, const Corners& quad, float startDegrees, float degrees, bool isClockwise)
{
    const Vec2 middle = (quad[0].position + quad[2].position) * 0.5f;
    const Vec2 half = (quad[2].position - quad[0].position) * 0.5f;
    const Vec2 uvMiddle = (quad[0].uv + quad[2].uv) * 0.5f;
    const Vec2 uvHalf = (quad[2].uv - quad[0].uv) * 0.5f;
    const auto onEdge = [&](float angle) {
        const Vec2 direction(std::sin(glm::radians(angle)), std::cos(glm::radians(angle)));
        // Stretches the direction until it meets the edge of the square from -1 to 1: 45 degrees
        // gives the corner (1, 1), 0 degrees the middle of the upper edge.
        const Vec2 part = direction / std::max(std::abs(direction.x), std::abs(direction.y));
        return UiVertex{middle + half * part, uvMiddle + uvHalf * part, quad[0].color, quad[0].ink};
    };
    const UiVertex center{middle, uvMiddle, quad[0].color, quad[0].ink};
    const float sign = isClockwise ? 1.0f : -1.0f;
    // New corners where the way round passes a corner of the quad.
    for (float done = 0; done < degrees - 0.01f;) {
        const float angle = startDegrees + sign * done;
        // Corners lie at 45 degrees and every 90 from there. The double fmod brings negative
        // angles into range: from 0 it is 45 to the next corner, from 100 it is 35. Standing on a
        // corner gives 90, the way to the following one.
        const float toCorner = isClockwise ? 90 - std::fmod(std::fmod(angle - 45, 90.0f) + 90, 90.0f)
                                           : 90 - std::fmod(std::fmod(-angle - 45, 90.0f) + 90, 90.0f);
        // The lower bound makes sure that the loop advances even when rounding leaves almost
        // nothing to the corner.
        const float step = std::min(std::max(toCorner, 0.01f), degrees - done);
        UiVertex from = onEdge(angle), to = onEdge(angle + sign * step);
        // Swapped so that the corners run the same way round in both directions.
        if (!isClockwise)
            std::swap(from, to);
        // The mesh consists of quads, so the center comes twice to make a triangle.
        mesh.vertices.insert(mesh.vertices.end(), {center, from, to, center});
        done += step;
    }
}

}

void Picture::SetSprite(SpritePtr newSprite)
{
    if (newSprite == sprite)
        return;
    sprite = std::move(newSprite);
    Mark();
}

void Picture::SetFillAmount(float amount)
{
    amount = std::clamp(amount, 0.0f, 1.0f);
    if (amount == fillAmount)
        return;
    fillAmount = amount;
    Mark();
}

void Picture::Build(UiMesh& mesh)
{
    AddShape(mesh);
    const bool isOutlined = outlineColor.a > 0 && outlineWidth > 0;
    if (!isOutlined && shadowColor.a <= 0)
        return;
    // What comes first in the mesh lies below, so the shape is taken out and put back last, over
    // shadow and outline.
    const std::vector<UiVertex> shape = std::exchange(mesh.vertices, {});
    const auto addBelow = [&](Color below, const Vec2& offset) {
        // Shadow and outline fade together with the picture.
        below.a *= color.a;
        for (UiVertex vertex : shape) {
            vertex.position += offset;
            vertex.color = below;
            vertex.ink = UiInk::Shape;
            mesh.vertices.push_back(vertex);
        }
    };
    if (shadowColor.a > 0)
        addBelow(shadowColor, shadowOffset);
    // Eight copies, one every 45 degrees and each moved by the outline's width, make up the rim.
    if (isOutlined)
        for (int direction = 0; direction < 8; ++direction) {
            const float angle = glm::radians(45.0f * float(direction));
            addBelow(outlineColor, Vec2(std::sin(angle), std::cos(angle)) * outlineWidth);
        }
    mesh.vertices.insert(mesh.vertices.end(), shape.begin(), shape.end());
}

void Picture::AddShape(UiMesh& mesh) const
{
    static const Sprite plain{"", nullptr, Vec2(-1), Vec2(-1)};
    const Sprite& shown = sprite ? *sprite : plain;
    mesh.texture = shown.texture.get();

    auto [min, max] = Area().LocalArea();
    if (keepsAspect && shown.size.x > 0 && shown.size.y > 0) {
        // The smaller scale fits both ways: a sprite of 100 by 50 in an area of 200 by 200 has
        // scales 2 and 4 and becomes 200 by 100, centered.
        const Vec2 scales = (max - min) / shown.size;
        const Vec2 half = shown.size * std::min(scales.x, scales.y) * 0.5f;
        const Vec2 middle = (min + max) * 0.5f;
        min = middle - half;
        max = middle + half;
    }

    // Fan works on a single quad, so a radial fill goes without the frame.
    const bool hasBorder =
        shown.border != Vec4(0) && type != PictureType::Simple && fillMethod != FillMethod::Radial;
    if (hasBorder)
        AddFramed(mesh, shown, borderScale, min, max, color);
    else
        mesh.AddQuad(min, max, shown.uvMin, shown.uvMax, color);

    if (type != PictureType::Filled || fillAmount >= 1)
        return;
    // The shape is built whole and then clipped, so a part of the sprite shows instead of all of
    // it squeezed. At 0.25 an area from 0 to 200 ends at 50.
    if (fillMethod != FillMethod::Radial) {
        const int axis = fillMethod == FillMethod::Horizontal ? 0 : 1;
        max[axis] = glm::mix(min[axis], max[axis], fillAmount);
        mesh.Clip(min, max);
        return;
    }
    // Copied before the mesh is emptied, since Fan writes into the same one.
    const Corners quad{mesh.vertices[0], mesh.vertices[1], mesh.vertices[2], mesh.vertices[3]};
    mesh.vertices.clear();
    Fan(mesh, quad, fillStart, fillDegrees * fillAmount, fillsClockwise);
}
