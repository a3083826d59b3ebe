// What the renderer tells every shader; the same as the block Frame in assets/shaders/Common.glsl.
#pragma once

#include "engine/render/View.h"

#include <array>

struct FrameBlock {
    static constexpr int MaxLamps = 4;

    // With the scene's light, sky and fog; without shadows. Shaders measure places from the view's position.
    static FrameBlock For(const View& view);

    Mat4 toClip{1};
    std::array<Mat4, 2> toShadow{Mat4(0), Mat4(0)};
    Vec4 cameraPosition{0, 0, 0, 0}; // in the world; w: seconds of game time
    Vec4 sunDirection{0, 1, 0, 0};   // towards the sun; w: strength of its shadows
    Vec4 sunSeen{0, 1, 0, 0};        // where it stands in the sky, when its light comes from a little higher
    Vec4 sunColor{0, 0, 0, 1};       // w: exposure
    Vec4 ambientAbove{0, 0, 0, 1};   // w: strength of reflections
    Vec4 ambientBelow{0, 0, 0, 0};
    Vec4 horizonColor{0, 0, 0, 0};
    Vec4 skyColor{0, 0, 0, 1e9f}; // w: where the view ends, if lower quality ends it
    Vec4 fogColor{0, 0, 0, 0};    // w: density
    Vec4 fogAway{0, 0, 0, 1};     // of what is high or far; w: how narrow the glow around the sun is
    Vec4 fogSun{0, 0, 0, 0};      // the sun's light in it; w: on the sun's whole side
    Vec4 fogStart{0, 0, 0, 1}; // x: distance, y: number of lamps, z: the picture ends at white, w: of the sky
    Vec4 fogShape{0, 0, 1, 0}; // x: falloff, y: height of its base, z: most that it hides, w: glow at the sun
    Vec4 rayRight{1, 0, 0, 0};
    Vec4 rayUp{0, 1, 0, 0};
    Vec4 rayForward{0, 0, 1, 0};
    std::array<Vec4, MaxLamps> lampPosition{};  // from the camera; w: range
    std::array<Vec4, MaxLamps> lampColor{};     // w: cosine of the outer angle
    std::array<Vec4, MaxLamps> lampDirection{}; // w: 1 / (cosine of the inner angle - that of the outer)
};
