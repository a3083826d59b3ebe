// The effects that finish every picture, as volumes set them. The defaults change nothing.
#pragma once

#include "engine/render/Curve.h"
#include "engine/render/EffectVolume.h"
#include "engine/render/Texture.h"

// What is brighter than the threshold glows into its surroundings.
class Bloom : public VolumeEffect {
    MEMBERS_BY_NAME

public:
    Setting<float> threshold = 1.0f;
    Setting<float> intensity = 0.0f;
    Setting<float> dirtIntensity = 0.0f; // how much the dirt of the lens lights up in it
    Setting<std::shared_ptr<Texture>> dirtTexture;
};

class ColorAdjustments : public VolumeEffect {
    MEMBERS_BY_NAME

public:
    Setting<float> postExposure = 0.0f; // stops
};

class ColorCurves : public VolumeEffect {
    MEMBERS_BY_NAME

public:
    Setting<Curve> hueVsSat; // over the hue, 0 to 1; 0.5 leaves the saturation alone
};

// Rolls highlights off instead of cutting them. It expects light that was lifted by 0.67 stops, so that
// pictures with and without it agree in the middle.
class Tonemapping : public VolumeEffect {
    MEMBERS_BY_NAME
};

class Vignette : public VolumeEffect {
    MEMBERS_BY_NAME

public:
    Setting<float> intensity = 0.0f; // how much darker the corners are
};
