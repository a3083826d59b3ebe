// Draws the picture of one camera, pass by pass.
#pragma once

#include "engine/render/Collector.h"
#include "engine/render/FrameBlock.h"
#include "engine/render/Renderer.h"

class CameraPainter {
public:
    CameraPainter();

    struct Frame { // what all cameras of a frame share
        std::span<const InstancedDraw> instanced;
        std::span<RendererFeature* const> features;
    };
    void Draw(const Camera& camera, const RenderTarget& output, const TargetOptions& picture,
              const Frame& frame, RenderStats& stats);

private:
    void Collect(const Camera& camera, const View& view, const Frame& frame, bool withShadows);
    void DrawShadows(FrameBlock& block);
    void SetBlock(const FrameBlock& block) const;
    void RunPasses(int point, const Camera& camera, const RenderTarget& target, RenderStats& stats) const;

    ShadowMap shadowMap;
    DrawLists lists;
    InstanceData data;
    std::vector<RenderPass*> passes;
    Gpu::Buffer blockBuffer;
};
