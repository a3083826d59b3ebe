// What happens to a finished picture: bloom, exposure, tone curve, vignette and smoothed edges.
#pragma once

#include "engine/render/TargetPool.h"

struct PostSettings {
    float exposure = 0; // stops
    float bloomThreshold = 1;
    float bloomIntensity = 0;
    bool hasToneCurve = false;
    float vignette = 0;
    std::shared_ptr<Texture> hueVsSat; // a row of pixels along the hue; half red leaves colours alone
};

class PostEffects {
public:
    // Draws the scene's colours over all of `output`; without settings they are only copied.
    static void Apply(const RenderTarget& scene, const PostSettings* settings, bool smoothsEdges,
                      const RenderTarget& output);
};
