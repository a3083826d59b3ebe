// The sun's shadows: two square pictures of depth side by side, a sharp one near the camera and a wide one.
//
// Each covers a ball around its part of the view, moved in steps of whole texels, so that shadows stand still
// while the camera moves and turns.
#pragma once

#include "engine/render/RenderTarget.h"
#include "engine/render/ShaderValues.h"
#include "engine/render/View.h"

class ShadowMap {
public:
    static constexpr int Size = 2048;
    static constexpr int Cascades = 2;

    ShadowMap();

    void Aim(const View& view, const Vec3& toSun, float distance);
    const View& Cascade(int index) const { return cascades[size_t(index)]; } // what must be drawn into it
    Mat4 ToTexture(int index, const Vec3& origin) const;                     // for places measured from there

    void Begin();
    void Select(int index); // the part of the picture that is drawn into
    static void End();

private:
    std::array<View, Cascades> cascades;
    RenderTarget target;
};
