/*
 * Turns time into a pulsing strength and passes the scaled colour to an EdgeGlow. The glow has its
 * own switch, isEnabled, apart from the component's: disabling the component ends it, enabling
 * starts it only with AutoStart.
 */
#include "world/OutlineEffectBuyer.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"

#include <cmath>

KIND(OutlineEffectBuyer, Component)
{
    FIELD(endColor);
    FIELD(pulse);
    FIELD(pulseSpeed);
    FIELD(minIntensity);
    FIELD(maxIntensity);
    FIELD(AutoStart);
    OPERATION(Enable);
    OPERATION(Disable);
    OPERATION(Refresh);
}

void OutlineEffectBuyer::Show(const Ref<SceneObject>& thing, bool glows)
{
    if (OutlineEffectBuyer* outline = thing ? thing->Get<OutlineEffectBuyer>() : nullptr)
        outline->SetEnabled(glows);
}

void OutlineEffectBuyer::OnEnabled()
{
    if (AutoStart)
        Enable();
}

void OutlineEffectBuyer::OnDisabled()
{
    Disable();
}

void OutlineEffectBuyer::Enable()
{
    isEnabled = true;
    Glow();
}

void OutlineEffectBuyer::Disable()
{
    if (isEnabled)
        glow.End();
    isEnabled = false;
}

void OutlineEffectBuyer::OnFrame()
{
    // A steady glow is set once by Enable, so a later change of colour shows only after Enable or
    // Refresh.
    if (isEnabled && pulse)
        Glow();
}

void OutlineEffectBuyer::Refresh()
{
    glow.parts.clear();
    if (isEnabled)
        Glow();
}

float OutlineEffectBuyer::GetCurrentIntensity() const
{
    // The sine is brought from -1..1 to 0..1. At 2 radians a second a pulse lasts about 3.1 s, and
    // its middle, 0.5, gives 1.1 between 0.2 and 2.
    const float wave = (std::sin(float(Clock::GameTime()) * pulseSpeed) + 1) / 2;
    return std::lerp(minIntensity, maxIntensity, wave);
}

void OutlineEffectBuyer::Glow()
{
    const float strength = pulse ? GetCurrentIntensity() : maxIntensity;
    glow.Set(Object(), {endColor.r * strength, endColor.g * strength, endColor.b * strength, 1});
}
