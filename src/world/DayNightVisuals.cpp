/*
 * Turns the game's clock into light. Each frame OnFrame maps the game hour to an hour of the sky,
 * sets the sky to it and derives reflections, ambient light and exposure. OnLateFrame then
 * corrects the sun by its height above the horizon and publishes NightFactor for others to read.
 * The environment is shared, so the last instance puts its reflections back when it goes.
 */
#include "world/DayNightVisuals.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/render/Light.h"
#include "engine/render/ReflectionProbe.h"
#include "packages/sky/DaySky.h"
#include "world/DayNightManager.h"

#include <algorithm>
#include <cmath>

KIND(DayNightVisuals, Component)
{
    FIELD(ambientColor);
    FIELD(reflectionIntensity);
    FIELD(nightBrightness);
    FIELD(shadowFade);
    FIELD(sunFade);
    FIELD(nightLightsFade);
}

Ref<DayNightVisuals> DayNightVisuals::Instance;
float DayNightVisuals::NightFactor = 0;

static constexpr float SkyDayStart = 7.33f, SkyDayEnd = 18.5f;   // at the game's sunrise and sunset
static constexpr float NightHoldFrom = 19.45f, NightHoldTo = 28; // the sky stays at early night meanwhile

static float Wrapped(float hour)
{
    return hour - std::floor(hour / 24) * 24;
}

// Stretches the game's day and night separately onto the sky's. With sunrise at 8 and sunset at
// 20, 14:00 is halfway through the day and gives 7.33 + 0.5 * 11.17 = 12.915.
float DayNightVisuals::ToSkyHour(float gameHour, float sunRise, float sunSet)
{
    const float hour = Wrapped(gameHour);
    if (hour >= sunRise && hour <= sunSet)
        return SkyDayStart + (hour - sunRise) / (sunSet - sunRise) * (SkyDayEnd - SkyDayStart);
    // Counts across midnight: with sunset at 20, 02:00 is 2 + 24 - 20 = 6 hours into the night.
    const float sinceSunset = hour > sunSet ? hour - sunSet : hour + 24 - sunSet;
    const float sky = SkyDayEnd + sinceSunset / (sunRise - sunSet + 24) * (SkyDayStart + 24 - SkyDayEnd);
    // At 21:00 the sky would be at 19.57 and is held at 19.45. At 05:00 it is at 28.12, past the
    // hold, and wraps to 4.12.
    return Wrapped(sky > NightHoldFrom && sky < NightHoldTo ? NightHoldFrom : sky);
}

// The limits may be given in either order; equal ones would divide by zero and give 0.
float DayNightVisuals::Smooth(float from, float to, float value)
{
    return from == to ? 0 : Space::SmoothStep((value - from) / (to - from));
}

void DayNightVisuals::OnCreated()
{
    Instance = this;
    // Read before OnLateFrame first overwrites it; taken later, the fade would be applied to an
    // already faded value.
    if (const Ref<Light>& sun = Get<DaySky>()->sun)
        sunShadowStrength = sun->shadowStrength;
}

void DayNightVisuals::OnDestroyed()
{
    // A newer instance may have taken over already, and its light must not be reset.
    if (Instance != this)
        return;
    Instance = nullptr;
    NightFactor = 0;
    Environment::Current().reflectionIntensity = 1;
}

void DayNightVisuals::OnFrame()
{
    const DayNightManager* clock = DayNightManager::Instance.Get();
    if (!clock)
        return;
    const float hour = ToSkyHour(clock->time / 3600, clock->sunRiseHour, clock->sunSetHour);
    Get<DaySky>()->SetHour(hour);
    Environment::Current().reflectionIntensity = reflectionIntensity.At(hour / 24);
    ShowAmbient(hour / 24);
    AdaptEyes();
}

static float BrightnessOf(const Color& color)
{
    return 0.299f * color.r + 0.587f * color.g + 0.114f * color.b;
}

void DayNightVisuals::ShowAmbient(float day) const
{
    if (ambientColor.keys.empty())
        return;
    const Color color = ambientColor.At(day);
    // Night is measured by brightness between the gradient's middle and its start, so the boost
    // follows the colours and not the hour. Halfway between them, 1.07 gives a strength of 1.035.
    // Equal brightness would divide by zero and counts as day.
    const float noon = BrightnessOf(ambientColor.At(0.5f)), midnight = BrightnessOf(ambientColor.At(0));
    const float night =
        noon == midnight ? 0 : std::clamp((BrightnessOf(color) - noon) / (midnight - noon), 0.0f, 1.0f);
    const float strength = (nightBrightness - 1) * night + 1;
    Environment& around = Environment::Current();
    around.ambientAbove = around.ambientBelow =
        Color{color.r * strength, color.g * strength, color.b * strength, 1};
}

// Rooms are as bright at night as by day, but eyes that come from the dark street would be dazzled.
void DayNightVisuals::AdaptEyes()
{
    constexpr float Seconds = 0.7f, InRooms = 0.95f;
    const Camera* eyes = Camera::Main();
    const bool isInRoom = eyes && ReflectionProbe::IsInRoom(eyes->Object().Position());
    indoors = Space::MoveTowards(indoors, isInRoom ? 1.0f : 0.0f, Clock::GameFrame() / Seconds);
    float& exposure = Environment::Current().exposure;
    // min() lets rooms only lower the exposure. Halfway in, 1.3 becomes 1.125, while 0.8 stays as
    // it is.
    exposure = glm::mix(exposure, std::min(exposure, InRooms), Space::SmoothStep(indoors));
}

// The sky has set its sun for this frame.
void DayNightVisuals::OnLateFrame()
{
    const Ref<Light>& sun = Get<DaySky>()->sun;
    if (!sun)
        return;
    // The light points away from the sun, so a downward y of -0.5 means 30 degrees up. The clamp
    // keeps rounding just beyond 1 from making asin return NaN.
    const float elevation = glm::degrees(std::asin(std::clamp(-sun->Object().Forward().y, -1.0f, 1.0f)));
    const float shadows = Smooth(shadowFade.x, shadowFade.y, elevation);
    // This multiplies, so it relies on the sky having set a fresh intensity; otherwise the sun
    // would grow darker with each frame.
    sun->intensity *= Smooth(sunFade.x, sunFade.y, elevation);
    sun->throwsShadows = shadows > 0.001f;
    sun->shadowStrength = shadows * sunShadowStrength;
    // With limits of 10 and -4 degrees it is 0 from 10 up, 0.5 at 3 and 1 from -4 down.
    NightFactor = 1 - Smooth(nightLightsFade.y, nightLightsFade.x, elevation);
}
