/*
 * Turns the blended fog settings of the volumes and the colours of the sky material into the fog
 * of the current environment. Publish is hooked to the renderer's beginning of a context, so the
 * values are worked out again each time.
 */
#include "world/AtmosphericFog.h"

#include "engine/core/Members.h"
#include "engine/core/Startup.h"
#include "engine/render/Environment.h"
#include "engine/render/Renderer.h"

#include <algorithm>

KIND(AtmosphericFog, VolumeEffect)
{
    FIELD(density);
    FIELD(baseHeight);
    FIELD(heightFalloff);
    FIELD(startDistance);
    FIELD(maxOpacity);
    FIELD(tint);
    FIELD(skyBlend);
    FIELD(sunScattering);
    FIELD(sunConcentration);
    FIELD(sunSideGlow);
    FIELD(skyDistance);
}

// Multiplies channel by channel, alpha too; a tint of {1, 1, 1, 1} changes nothing.
static Color Tinted(const Color& color, const Color& tint)
{
    return {color.r * tint.r, color.g * tint.g, color.b * tint.b, color.a * tint.a};
}

void AtmosphericFog::Publish()
{
    static const PropertyId horizonColor("_HorizonColor"), skyColor("_SkyColor");
    const AtmosphericFog& air = EffectVolume::Blended<AtmosphericFog>();
    Environment& around = Environment::Current();
    const Material* sky = around.sky.get();
    // The horizon colour is indispensable, as both fog colours start from it. Without it only the
    // density is set to 0, and the other values stay as they were.
    if (!sky || !sky->Has(horizonColor) || !air.IsActive()) {
        around.fog.density = 0;
        return;
    }
    const Color horizon = sky->GetColor(horizonColor);
    // A sky without a colour of its own fades from the horizon to the horizon, so that skyBlend
    // has no effect.
    const Color above = sky->Has(skyColor) ? sky->GetColor(skyColor) : horizon;
    // Profiles may hold values outside the ranges, so they are limited here: a heightFalloff of 0
    // becomes 0.001, a skyDistance of 0 becomes 1.
    around.fog = {.color = Tinted(horizon, air.tint),
                  .away = Tinted(Mix(horizon, above, std::clamp<float>(air.skyBlend, 0, 1)), air.tint),
                  .density = air.density,
                  .start = std::max<float>(air.startDistance, 0),
                  .base = air.baseHeight,
                  .falloff = std::clamp<float>(air.heightFalloff, 0.001f, 0.5f),
                  .most = std::clamp<float>(air.maxOpacity, 0, 1),
                  .skyDistance = std::max<float>(air.skyDistance, 1),
                  .sunScattering = std::max<float>(air.sunScattering, 0),
                  .sunConcentration = std::clamp<float>(air.sunConcentration, 1, 64),
                  .sunSideGlow = std::max<float>(air.sunSideGlow, 0)};
}

static const StartupHook hook(StartupMoment::Earliest, 0,
                              [] { Renderer::ContextBegins().Add(&AtmosphericFog::Publish); });
