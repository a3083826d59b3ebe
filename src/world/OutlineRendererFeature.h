// Draws the lines of all outlines that are shown, over the finished picture of each of the game's cameras.
#pragma once

#include "engine/render/RendererFeature.h"

#include <optional>

class ObjectOutline;

class OutlineRendererFeature final : public RendererFeature {
public:
    void AddPasses(const Camera& camera, std::vector<RenderPass*>& passes) override;

private:
    class OutlinePass final : public RenderPass {
    public:
        OutlinePass();
        void Draw(const Camera& camera, const RenderTarget& target) override;

        std::optional<Material> material;

    private:
        void DrawMasks(const Camera& camera, const RenderTarget& mask) const;
        void Compose(const ObjectOutline& outline, const Camera& camera, const Vec2& size) const;
    };
    OutlinePass pass;
};
