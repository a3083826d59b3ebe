#include "packages/sky/DaySky.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/render/Environment.h"
#include "engine/render/Light.h"
#include "engine/render/Material.h"

#include <array>
#include <cmath>

KIND(DaySky, Component)
{
    FIELD(sun);
    FIELD(hour);
    FIELD(hoursPerMinute);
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
    float fog, exposure;
};

constexpr Color Rgb(uint32_t code)
{
    return {float(code >> 16) / 255, float(code >> 8 & 255) / 255, float(code & 255) / 255, 1};
}

constexpr Hour Night(float at)
{
    return {at,
            Rgb(0x9DB4DC),
            0.26f,
            Rgb(0x3F547C),
            Rgb(0x22345C),
            Rgb(0x101D3C),
            Rgb(0x22345C),
            Rgb(0x2C3040),
            0.0016f,
            1.40f};
}

// At six, sun and moon take each other's place while both are weak.
constexpr std::array<Hour, 9> hours{{
    Night(0),
    Night(4.8f),
    {Sunrise, Rgb(0xFFB68A), 0.03f, Rgb(0xC79C8E), Rgb(0x7A80A8), Rgb(0x35508A), Rgb(0x46587E), Rgb(0x57525A),
     0.0015f, 1.20f},
    {7.2f, Rgb(0xFFD3A0), 3.6f, Rgb(0xF6DCC0), Rgb(0xA9C4DC), Rgb(0x4C86C6), Rgb(0x567FAE), Rgb(0x8F8069),
     0.0013f, 0.98f},
    {12, Rgb(0xFFEFCF), 4.3f, Rgb(0xDFECE8), Rgb(0x93C4E2), Rgb(0x4189CB), Rgb(0x4C85B9), Rgb(0xAB9677),
     0.0010f, 0.90f},
    {15.5f, Rgb(0xFFE3B4), 4.6f, Rgb(0xEDE3CC), Rgb(0xA6C3DC), Rgb(0x4A88C8), Rgb(0x5180B0), Rgb(0x9C8768),
     0.0011f, 0.93f},
    {17, Rgb(0xFFC184), 5.0f, Rgb(0xFFCB90), Rgb(0xCFB2B8), Rgb(0x5D86C4), Rgb(0x62749F), Rgb(0x746452),
     0.0013f, 0.98f},
    {Sunset, Rgb(0xE09A80), 0.03f, Rgb(0xD08C80), Rgb(0x7A74A0), Rgb(0x35508C), Rgb(0x4A5A84), Rgb(0x524A4C),
     0.0014f, 1.15f},
    Night(19.2f),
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
            glm::mix(from.fog, to.fog, part),
            glm::mix(from.exposure, to.exposure, part)};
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
    const Hour now = At(hour);
    sky->SetColor(horizonColor, now.horizon);
    sky->SetColor(hazeColor, now.haze);
    sky->SetColor(skyColor, now.zenith);
    sky->SetColor(sunColor, now.light);
    const float darkness = Darkness();
    sky->SetFloat(stars, darkness);
    ShaderGlobals::SetFloat(nightLight, darkness);
    ShaderGlobals::SetKeyword(lampsBurn, darkness > 0);

    Environment& around = Environment::Current();
    around.ambientAbove = now.above;
    around.ambientBelow = now.below;
    around.fogColor = now.horizon;
    around.fogDensity = now.fog;
    around.exposure = now.exposure;
    const bool isDay = hour >= Sunrise && hour < Sunset;
    Shine(sun.Get(), TowardsSun(hour), now.light, now.strength, isDay);
    Shine(moon.Get(), towardsMoon, now.light, now.strength, !isDay);
}
