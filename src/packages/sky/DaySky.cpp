#include "packages/sky/DaySky.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/render/Environment.h"
#include "engine/render/Light.h"
#include "engine/render/Material.h"

#include <algorithm>
#include <array>
#include <cmath>

KIND(DaySky, Component)
{
    FIELD(sun);
    FIELD(hour);
    FIELD(hoursPerMinute);
    FIELD(overcast);
    FIELD(fairClouds);
    FIELD(lightsLamps);
    OPERATION(SetHour);
}

namespace {

constexpr float Sunrise = 6, Sunset = 18;

struct Hour {
    float at;
    Color light; // of the sun, or else the moon
    float strength;
    Color horizon, haze, zenith;
    Color above, below;
    float exposure;
};

constexpr Color Rgb(uint32_t code)
{
    return {float(code >> 16) / 255, float(code >> 8 & 255) / 255, float(code & 255) / 255, 1};
}

constexpr Hour Night(float at)
{
    return {
        at,   Rgb(0x9DB4DC), 0.30f, Rgb(0x3F547C), Rgb(0x22345C), Rgb(0x101D3C), Rgb(0x263C6A), Rgb(0x343648),
        1.40f};
}

// At six, sun and moon take each other's place while both are weak. The game's day goes from 7.33 to 18.5,
// where its clock may wait for the player to go to bed: that hour is as much a picture as noon.
constexpr std::array<Hour, 14> hours{{
    Night(0),
    Night(4),
    {5.2f, Rgb(0x9DB4DC), 0.20f, Rgb(0xD08E86), Rgb(0x6470A4), Rgb(0x22407E), Rgb(0x385690), Rgb(0x4A4A60),
     1.30f},
    {Sunrise, Rgb(0xFFB68A), 0.03f, Rgb(0xD9A68C), Rgb(0x7F8DB4), Rgb(0x35589A), Rgb(0x46587E), Rgb(0x57525A),
     1.20f},
    {7.2f, Rgb(0xFFCB8E), 6.0f, Rgb(0xFFE4BE), Rgb(0xC3D6DC), Rgb(0x5A98CE), Rgb(0x668CB0), Rgb(0xAC8C62),
     1.00f},
    {9, Rgb(0xFFE0AE), 5.2f, Rgb(0xF5EAD0), Rgb(0xA3CBE0), Rgb(0x4A8FCC), Rgb(0x568AB4), Rgb(0xAC9270),
     0.95f},
    {12, Rgb(0xFFEFCF), 4.4f, Rgb(0xDFECE8), Rgb(0x93C4E2), Rgb(0x4189CB), Rgb(0x4C85B9), Rgb(0xAB9677),
     0.90f},
    {15.5f, Rgb(0xFFE0AA), 4.8f, Rgb(0xF3E4C4), Rgb(0xA6C8DC), Rgb(0x4A8CC8), Rgb(0x5682AE), Rgb(0xA88C68),
     0.93f},
    {16.2f, Rgb(0xFFD08C), 6.0f, Rgb(0xF8DDB0), Rgb(0xC0CBD0), Rgb(0x5290C8), Rgb(0x5C80A6), Rgb(0xA48460),
     0.96f},
    {17, Rgb(0xFFBE74), 6.9f, Rgb(0xFFD494), Rgb(0xE8CAA6), Rgb(0x6498C6), Rgb(0x687C98), Rgb(0x9A7650),
     0.98f},
    {17.6f, Rgb(0xFFAA5E), 5.8f, Rgb(0xFFBE78), Rgb(0xDCB09C), Rgb(0x4F7EBA), Rgb(0x60739A), Rgb(0x84644A),
     1.04f},
    {Sunset, Rgb(0xE09A80), 0.03f, Rgb(0xF0A070), Rgb(0x9A86A8), Rgb(0x35589C), Rgb(0x4A5F90), Rgb(0x5A4E50),
     1.18f},
    {18.5f, Rgb(0x9DB4DC), 0.20f, Rgb(0xC08A78), Rgb(0x54689E), Rgb(0x1E3468), Rgb(0x34508A), Rgb(0x46445A),
     1.30f},
    Night(19.4f),
}};

Hour At(float hour)
{
    size_t next = 0;
    while (next < hours.size() && hours[next].at <= hour)
        ++next;
    const Hour& from = hours[next - 1];
    const Hour& to = hours[next % hours.size()];
    const float length = (next < hours.size() ? to.at : 24) - from.at;
    const float part = Space::SmoothStep((hour - from.at) / length);
    return {hour,
            Mix(from.light, to.light, part),
            glm::mix(from.strength, to.strength, part),
            Mix(from.horizon, to.horizon, part),
            Mix(from.haze, to.haze, part),
            Mix(from.zenith, to.zenith, part),
            Mix(from.above, to.above, part),
            Mix(from.below, to.below, part),
            glm::mix(from.exposure, to.exposure, part)};
}

// Clouds take the colour out of the light, and most of the sun's; the sky that is left shines evenly from
// above.
Color Dull(const Color& color, float brightness)
{
    const float grey = (0.3f * color.r + 0.59f * color.g + 0.11f * color.b) * brightness;
    return {0.86f * grey, 0.98f * grey, 1.13f * grey, 1};
}

Hour Clouded(Hour hour, float share)
{
    const Color sky = Mix(hour.horizon, hour.zenith, 0.5f);
    hour.light = Mix(hour.light, Dull(hour.light, 1), 0.8f * share);
    hour.strength *= glm::mix(1.0f, 0.16f, share);
    // Below the clouds a pale strip is left: wet roads mirror it, and what stands before it has an outline.
    const Color pale = Dull(hour.horizon, 1.0f);
    hour.horizon = Mix(hour.horizon, {1.10f * pale.r, pale.g, 0.88f * pale.b, 1}, 0.94f * share);
    hour.zenith = Mix(hour.zenith, Dull(sky, 0.60f), 0.94f * share);
    hour.haze = Mix(hour.haze, Mix(hour.horizon, hour.zenith, 0.62f), share);
    hour.above = Mix(hour.above, Dull(hour.above, 1.40f), 0.85f * share);
    hour.below = Mix(hour.below, Dull(hour.below, 0.86f), 0.85f * share);
    return hour;
}

// Rises in the east, stands 60 degrees high in the south at noon, and sets in the west.
Vec3 TowardsSun(float hour)
{
    const float turn = glm::radians(15 * (hour - Sunrise));
    const float highest = glm::radians(60.0f);
    return {std::cos(turn), std::sin(turn) * std::sin(highest), -std::sin(turn) * std::cos(highest)};
}

const Vec3 towardsMoon = -(Space::FromEuler({42, 340, 0}) * Space::Forward);

void Shine(Light* light, const Vec3& from, const Color& color, float strength, bool isOn)
{
    if (!light)
        return;
    light->SetEnabled(isOn);
    light->color = color;
    light->intensity = isOn ? strength : 0;
    light->Object().SetRotation(Space::LookAlong(-from));
}

const PropertyId horizonColor("_HorizonColor"), hazeColor("_HazeColor"), skyColor("_SkyColor"),
    sunColor("_SunColor"), stars("_Stars"), nightLight("_NightLightIntensity");
const KeywordSet lampsBurn = Keyword("PLOVAN_NIGHT_LIGHT");

}

void DaySky::SetHour(float newHour)
{
    hour = std::fmod(std::fmod(newHour, 24.0f) + 24, 24.0f);
    Show();
}

float DaySky::SunElevation() const
{
    return glm::degrees(std::asin(TowardsSun(hour).y));
}

float DaySky::Darkness() const
{
    return 1 - Space::SmoothStep((SunElevation() + 4) / 14);
}

bool DaySky::IsNight() const
{
    return Darkness() > 0.5f;
}

void DaySky::OnCreated()
{
    moon = SceneObject::Create("Moon", &Object())->Add<Light>();
    moon->type = LightType::Sun;
}

void DaySky::OnEnabled()
{
    sky = std::make_shared<Material>(*Material::Find("Sky")); // the hours change it
    Environment::Current().sky = sky;
    SetHour(hour);
}

void DaySky::OnFrame()
{
    if (hoursPerMinute != 0)
        SetHour(hour + hoursPerMinute * Clock::GameFrame() / 60);
}

void DaySky::Show()
{
    if (!sky)
        return;
    const Hour now = Clouded(At(hour), overcast);
    sky->SetColor(horizonColor, now.horizon);
    sky->SetColor(hazeColor, now.haze);
    sky->SetColor(skyColor, now.zenith);
    sky->SetColor(sunColor, {now.light.r, now.light.g, now.light.b, 1 - overcast}); // behind clouds
    if (fairClouds)
        fairClouds->SetActive(overcast < 0.95f);
    const float darkness = Darkness();
    sky->SetFloat(stars, darkness * (1 - overcast));
    if (lightsLamps) {
        ShaderGlobals::SetFloat(nightLight, darkness);
        ShaderGlobals::SetKeyword(lampsBurn, darkness > 0);
    }

    Environment& around = Environment::Current();
    around.ambientAbove = now.above;
    around.ambientBelow = now.below;
    around.exposure = now.exposure;
    const bool isDay = hour >= Sunrise && hour < Sunset;
    Shine(sun.Get(), TowardsSun(hour), now.light, now.strength, isDay);
    Shine(moon.Get(), towardsMoon, now.light, now.strength, !isDay);
}
