// What surrounds the whole scene: ambient light, sky, fog, and the exposure that the hour asks for.
//
// Colours are sRGB. Ambient light blends from `below` to `above` with the direction of a surface.
#pragma once

#include "engine/render/Material.h"

struct Environment {
    Color ambientAbove{0.30f, 0.52f, 0.73f, 1};
    Color ambientBelow{0.67f, 0.59f, 0.47f, 1};
    float reflectionIntensity = 1;
    Color fogColor{0.87f, 0.93f, 0.91f, 1};
    float fogDensity = 0;
    bool hasFog = true; // off for a view from high above
    float fogStart = 15;
    float fogBase = 10;       // height below which it is as dense as said
    float fogFalloff = 0.02f; // how fast it thins out above; 0: never
    float fogMost = 0.85f;    // that it hides of a thing
    float fogSunGlow = 0.3f;  // how much of the sun's colour it takes towards the sun
    float exposure = 1;
    std::shared_ptr<Material> sky; // with _HorizonColor and _SkyColor, which reflections use too

    static Environment& Current();
};
