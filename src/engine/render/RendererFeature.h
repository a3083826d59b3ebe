// How the game adds passes of its own to every camera's picture, at named points of the frame.
#pragma once

#include "engine/render/Camera.h"
#include "engine/render/Material.h"

// A pass runs at the point that is nearest to its number, and passes of one point run in the order of theirs.
// From AfterTransparents on, samples are merged, so that colour and depth can be read as textures.
namespace FramePoint {
inline constexpr int BeforeOpaque = 100;
inline constexpr int AfterOpaque = 200;
inline constexpr int AfterSky = 300;
inline constexpr int AfterTransparents = 400;
inline constexpr int AfterEffects = 500;
}

class Drawable;

class RenderPass {
public:
    const char* label = "pass"; // in the frame's figures
    int point = FramePoint::AfterTransparents;
    bool needsDepth = false; // as _CameraDepthTexture

    virtual ~RenderPass() = default;
    virtual void Draw(const Camera& camera, const RenderTarget& target) = 0; // which is bound already
};

class RendererFeature {
public:
    virtual ~RendererFeature() = default;
    virtual void AddPasses(const Camera& camera, std::vector<RenderPass*>& passes) = 0;
};

// For passes: corners that the shader makes up, without a mesh; and an object's shape in another material.
void DrawVertices(const Material& material, uint32_t count, int pass = 0);
void DrawShape(Drawable& object, const Camera& camera, const Material& material, int pass = 0);
