// What surrounds the whole scene: ambient light, sky, fog, and the exposure that the hour asks for.
//
// Colours are sRGB. Ambient light blends from `below` to `above` with the direction of a surface.
#pragma once

#include "engine/render/Material.h"

struct Fog {
    Color color{0.87f, 0.93f, 0.91f, 1};
    Color away{0.69f, 0.81f, 0.87f, 1}; // of what is high or very far
    float density = 0;
    float start = 15;
    float base = 10;       // height below which it is as dense as said
    float falloff = 0.02f; // how fast it thins out above
    float most = 0.85f;    // that it hides of a thing
    float skyDistance = 1200;
    float sunScattering = 0.3f; // how much of the sun's light it takes right before the sun
    float sunConcentration = 6; // how narrow that glow is
    float sunSideGlow = 0.1f;   // the same, on the sun's whole side
};

struct Environment {
    Color ambientAbove{0.30f, 0.52f, 0.73f, 1};
    Color ambientBelow{0.67f, 0.59f, 0.47f, 1};
    float reflectionIntensity = 1;
    Fog fog;
    float exposure = 1;
    std::shared_ptr<Material> sky; // with _HorizonColor and _SkyColor, which reflections use too

    static Environment& Current();
};
