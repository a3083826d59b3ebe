// The haze of a scene's air, as the profiles of its volumes set it: it lies on the ground, thins out above,
// and takes its colours from the sky.
//
// The surfaces' own shaders draw it, so that it lies between the panes of a car and what is behind them.
#pragma once

#include "engine/core/Math.h"
#include "engine/render/EffectVolume.h"

class AtmosphericFog final : public VolumeEffect {
    MEMBERS_BY_NAME

public:
    Setting<float> density = 0.0f;
    Setting<float> baseHeight = 10.0f;
    Setting<float> heightFalloff = 0.02f; // 0.001 to 0.5
    Setting<float> startDistance = 30.0f;
    Setting<float> maxOpacity = 0.85f;
    Setting<Color> tint = Color{1, 1, 1, 1};
    Setting<float> skyBlend = 0.35f; // how far what is high and far fades into the sky's own colour
    Setting<float> sunScattering = 0.5f;
    Setting<float> sunConcentration = 6.0f; // 1 to 64
    Setting<float> sunSideGlow = 0.3f;
    Setting<float> skyDistance = 1200.0f;

    bool IsActive() const { return density > 0 && maxOpacity > 0; }

    static void Publish(); // what the volumes come to in this frame
};
