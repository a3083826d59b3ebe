// What happens to a finished picture: bloom, exposure, tone curve, vignette and smoothed edges.
#pragma once

#include "engine/render/TargetPool.h"

namespace PostEffects {

// Draws the scene's colours over all of `output`. Without the effects of the volumes they are only copied.
void Apply(const RenderTarget& scene, bool withVolumes, bool smoothsEdges, const RenderTarget& output);

// For what mirrors it: with light beyond white, but without glints.
void KeepForMirrors(const RenderTarget& scene, const RenderTarget& output);

}
