/*
 * Aims a flat view along the sunlight at each of two stretches of the camera's range, and prepares
 * a depth target that holds both. Aim comes first, since Cascade and ToTexture read the views it
 * stores. Then Begin clears the target, Select picks the square for the casters drawn next, and
 * End switches the polygon offset off again.
 */
#include "engine/render/ShadowMap.h"

#include <glm/gtc/matrix_transform.hpp>

static constexpr float CasterReach = 150; // casters this far towards the sun still count

ShadowMap::ShadowMap()
    : target({.width = Size * Cascades, .height = Size, .color = ColorFormat::None, .isCoarse = true})
{
    Gpu::BindForChange(target.Depth()->Object());
    Gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    Gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    Gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    ShaderGlobals::SetTexture(PropertyId("_ShadowMap"), target.Depth());
}

// The smallest ball around the view between two distances; its size doesn't change when the camera turns.
static Vec4 BallAround(const View& view, float from, float to)
{
    const float k = glm::dot(view.slope, view.slope);
    // In a wide view the centre worked out below would lie beyond the far end, so the ball sits at
    // that end and just spans its corners.
    if (k >= (to - from) / (to + from))
        return Vec4(view.position + view.Forward() * to, to * std::sqrt(k));
    // This point is equally far from the near and the far corners. From 10 to 30 with k = 0.2 it
    // lies at 24, and the radius is the root of 36 + 180, about 14.7.
    const float center = (to + from) * (1 + k) / 2;
    return Vec4(view.position + view.Forward() * center,
                std::sqrt((to - center) * (to - center) + to * to * k));
}

void ShadowMap::Aim(const View& view, const Vec3& toSun, float distance)
{
    const Quat rotation = Space::LookAlong(-toSun);
    const std::array<float, Cascades + 1> splits{view.near, distance * 0.22f, distance};
    for (size_t i = 0; i < Cascades; ++i) {
        const Vec4 ball = BallAround(view, splits[i], splits[i + 1]);
        const float texel = 2 * ball.w / Size;
        Vec3 center = glm::conjugate(rotation) * Vec3(ball);
        // The steps are taken in the sun's own axes, where texels lie along x and y. They work
        // only because the ball, and so the texel, keeps its size.
        center.x = std::floor(center.x / texel) * texel;
        center.y = std::floor(center.y / texel) * texel;
        // With a radius of 20 the view starts 170 before the centre and is 190 deep, so it ends
        // just behind the ball.
        center.z -= ball.w + CasterReach;
        cascades[i] = View::Flat(rotation * center, rotation, ball.w, 1, 0, 2 * ball.w + CasterReach);
    }
}

Mat4 ShadowMap::ToTexture(int index, const Vec3& origin) const
{
    // Clip space runs from -1 to 1 and a texture from 0 to 1: -1 is halved to -0.5, then shifted
    // to 0. The result spans one cascade, not both.
    return glm::translate(Mat4(1), Vec3(0.5f)) * glm::scale(Mat4(1), Vec3(0.5f)) *
           Cascade(index).ToClipFrom(origin);
}

void ShadowMap::Begin()
{
    target.Bind();
    // Clearing obeys the depth mask, so the state is set first. It ignores the viewport, so both
    // squares are cleared at once.
    Gpu::SetState({.writesColor = false});
    const float farthest = 1;
    Gl::ClearBufferfv(GL_DEPTH, 0, &farthest);
    Gl::Enable(GL_POLYGON_OFFSET_FILL);
    Gl::PolygonOffset(0.25f, 2);
}

void ShadowMap::Select(int index)
{
    Gpu::SetViewport(index * Size, 0, Size, Size);
}

void ShadowMap::End()
{
    Gl::Disable(GL_POLYGON_OFFSET_FILL);
}
