/*
 * Scales the lens flare by what is left of the day.
 */
#include "world/SunFlare.h"

#include "engine/core/Members.h"
#include "engine/render/LensFlare.h"
#include "world/DayNightVisuals.h"

KIND(SunFlare, Component) {}

void SunFlare::OnCreated()
{
    flare = Get<LensFlare>();
    intensity = flare->intensity;
}

void SunFlare::OnLateFrame()
{
    // From the stored value, or the dimming would multiply each frame.
    flare->intensity = intensity * (1 - DayNightVisuals::NightFactor);
}
