/*
 * Watches the colours of the sky and the direction of the sun, and asks the sky probe for a new
 * render when they have drifted from those of the last one. OnFrame leads: it applies a change of
 * quality, waits for the interval and the running render, then compares Now() with the stored
 * state. Renew() clears the render id and the waiting time, which makes the next render a first
 * one. Room probes just follow the environment's intensity.
 */
#include "world/SceneReflections.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/render/Environment.h"
#include "engine/render/Light.h"
#include "engine/render/Quality.h"
#include "engine/render/ReflectionProbe.h"

#include <algorithm>
#include <cmath>

KIND(SceneReflections, Component)
{
    FIELD(skyProbe);
    FIELD(roomProbes);
    FIELD(skyColorChange);
    FIELD(sunMove);
    FIELD(skyMinInterval);
    FIELD(skyIntensity);
}

static constexpr int HighQuality = 2;

SceneReflections::SkyState SceneReflections::Now()
{
    static const PropertyId horizonColor("_HorizonColor"), skyColor("_SkyColor");
    SkyState now;
    if (const Material* sky = Environment::Current().sky.get()) {
        if (sky->Has(horizonColor))
            now.horizon = sky->GetColor(horizonColor);
        if (sky->Has(skyColor))
            now.sky = sky->GetColor(skyColor);
    }
    if (const Light* sun = Light::Sun())
        now.sun = -sun->Object().Forward();
    return now;
}

static float Difference(const Color& left, const Color& right)
{
    // The largest step of a single channel counts, alpha aside: 0.50 against 0.53 in green alone
    // gives 0.03, above the default 0.02.
    return std::max({std::abs(left.r - right.r), std::abs(left.g - right.g), std::abs(left.b - right.b)});
}

bool SceneReflections::HasSkyMoved(const SkyState& now) const
{
    return Difference(now.horizon, rendered.horizon) > skyColorChange ||
           Difference(now.sky, rendered.sky) > skyColorChange ||
           Space::AngleBetween(now.sun, rendered.sun) > sunMove;
}

void SceneReflections::Renew()
{
    skyRenderId = -1;
    nextSkyRender = 0;
}

void SceneReflections::OnFrame()
{
    if (appliedQuality != Quality::Level()) {
        appliedQuality = Quality::Level();
        Renew();
        if (skyProbe) {
            skyProbe->Object().SetActive(appliedQuality >= HighQuality);
            skyProbe->intensity = skyIntensity;
        }
    }
    if (!skyProbe || !skyProbe->IsActiveAndEnabled() || Clock::UnscaledTime() < nextSkyRender)
        return;
    const SkyState now = Now();
    const bool isFirst = skyRenderId < 0;
    // A first render skips both questions, since there is no earlier one to wait for or compare
    // with.
    if (!isFirst && !(skyProbe->IsFinished(skyRenderId) && HasSkyMoved(now)))
        return;
    skyRenderId =
        skyProbe->Render(isFirst ? ReflectionProbe::Faces::AllAtOnce : ReflectionProbe::Faces::OneAFrame);
    nextSkyRender = Clock::UnscaledTime() + skyMinInterval;
    // The state is that of the last request, not of the last frame, so slow changes add up until
    // they pass a limit.
    rendered = now;
}

void SceneReflections::OnLateFrame()
{
    for (const Ref<ReflectionProbe>& probe : roomProbes)
        if (probe)
            probe->intensity = Environment::Current().reflectionIntensity;
}
