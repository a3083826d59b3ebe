// Draws the sun itself into the sky.
#pragma once

#include "engine/render/RendererFeature.h"

#include <optional>

class Light;

class SunDiscRendererFeature final : public RendererFeature {
public:
    float intensity = 1000; // of the disc, for each of the sun's light
    float size = 0.03f;

    void AddPasses(const Camera& camera, std::vector<RenderPass*>& passes) override;

private:
    class SunDiscPass final : public RenderPass {
    public:
        SunDiscPass();
        void Draw(const Camera& camera, const RenderTarget& target) override;

        std::optional<Material> material;
        const Light* sun = nullptr;
        float intensity = 0, size = 0;
    };
    SunDiscPass pass;
};
