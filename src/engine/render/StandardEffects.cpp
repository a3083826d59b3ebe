/*
 * Names each effect's settings for the engine's member lists; Tonemapping has none, so its body is
 * empty.
 */
#include "engine/render/StandardEffects.h"

#include "engine/core/Members.h"

KIND(Bloom, VolumeEffect)
{
    FIELD(threshold);
    FIELD(intensity);
    FIELD(dirtIntensity);
    FIELD(dirtTexture);
}
KIND(ColorAdjustments, VolumeEffect)
{
    FIELD(postExposure);
}
KIND(ColorCurves, VolumeEffect)
{
    FIELD(hueVsSat);
}
KIND(Tonemapping, VolumeEffect) {}
KIND(Vignette, VolumeEffect)
{
    FIELD(intensity);
}
