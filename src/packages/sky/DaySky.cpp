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

struct Hour {
    float at;
    Vec2 sunAngles; // height and yaw of where it stands
    Color sun;
    float sunStrength;
    Color horizon, haze, zenith;
    Color above, below;
    float fog, exposure, night;
};

constexpr Color Rgb(uint32_t code)
{
    return {float(code >> 16) / 255, float(code >> 8 & 255) / 255, float(code & 255) / 255, 1};
}

constexpr Hour Night(float at)
{
    return {at,
            {42, 160},
            Rgb(0x9DB4DC),
            0.26f,
            Rgb(0x3F547C),
            Rgb(0x22345C),
            Rgb(0x101D3C),
            Rgb(0x22345C),
            Rgb(0x2C3040),
            0.0016f,
            1.40f,
            1};
}

// Between five and half past six, and between half past seven and nine, moon and sun take each other's place
// while both are weak.
constexpr std::array<Hour, 9> hours{{
    Night(0),
    {4.5f,
     {42, 160},
     Rgb(0x9DB4DC),
     0.22f,
     Rgb(0x4B5D86),
     Rgb(0x2A3B66),
     Rgb(0x14224A),
     Rgb(0x1A2A4E),
     Rgb(0x232A3D),
     0.0016f,
     1.38f,
     1},
    {5.3f,
     {15, 90},
     Rgb(0xFFB68A),
     0.05f,
     Rgb(0xC79C8E),
     Rgb(0x7A80A8),
     Rgb(0x35508A),
     Rgb(0x46587E),
     Rgb(0x57525A),
     0.0015f,
     1.20f,
     0.6f},
    {7,
     {20, 100},
     Rgb(0xFFD3A0),
     3.6f,
     Rgb(0xF6DCC0),
     Rgb(0xA9C4DC),
     Rgb(0x4C86C6),
     Rgb(0x567FAE),
     Rgb(0x8F8069),
     0.0013f,
     0.98f,
     0},
    {12,
     {48, 156},
     Rgb(0xFFEFCF),
     4.3f,
     Rgb(0xDFECE8),
     Rgb(0x93C4E2),
     Rgb(0x4189CB),
     Rgb(0x4C85B9),
     Rgb(0xAB9677),
     0.0010f,
     0.90f,
     0},
    {16.5f,
     {38, 152},
     Rgb(0xFFE3B4),
     4.6f,
     Rgb(0xEDE3CC),
     Rgb(0xA6C3DC),
     Rgb(0x4A88C8),
     Rgb(0x5180B0),
     Rgb(0x9C8768),
     0.0011f,
     0.93f,
     0},
    {19,
     {24, 148},
     Rgb(0xFFC184),
     5.0f,
     Rgb(0xFFCB90),
     Rgb(0xCFB2B8),
     Rgb(0x5D86C4),
     Rgb(0x62749F),
     Rgb(0x746452),
     0.0013f,
     0.98f,
     0.55f},
    {20.6f,
     {15, 146},
     Rgb(0xD98A78),
     0.05f,
     Rgb(0x9A7C8E),
     Rgb(0x5A6394),
     Rgb(0x28407A),
     Rgb(0x35456E),
     Rgb(0x3D3C48),
     0.0015f,
     1.25f,
     1},
    Night(21.5f),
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
            glm::mix(from.sunAngles, to.sunAngles, part),
            Mix(from.sun, to.sun, part),
            glm::mix(from.sunStrength, to.sunStrength, part),
            Mix(from.horizon, to.horizon, part),
            Mix(from.haze, to.haze, part),
            Mix(from.zenith, to.zenith, part),
            Mix(from.above, to.above, part),
            Mix(from.below, to.below, part),
            glm::mix(from.fog, to.fog, part),
            glm::mix(from.exposure, to.exposure, part),
            glm::mix(from.night, to.night, part)};
}

const PropertyId horizonColor("_HorizonColor"), hazeColor("_HazeColor"), skyColor("_SkyColor"),
    sunColor("_SunColor"), nightLight("_NightLightIntensity");
const KeywordSet lampsBurn = Keyword("PLOVAN_NIGHT_LIGHT");

}

void DaySky::SetHour(float newHour)
{
    hour = std::fmod(std::fmod(newHour, 24.0f) + 24, 24.0f);
    Show();
}

bool DaySky::IsNight() const
{
    return At(hour).night > 0.5f;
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
    sky->SetColor(sunColor, now.sun);
    ShaderGlobals::SetFloat(nightLight, now.night);
    ShaderGlobals::SetKeyword(lampsBurn, now.night > 0);

    Environment& around = Environment::Current();
    around.ambientAbove = now.above;
    around.ambientBelow = now.below;
    around.fogColor = now.horizon;
    around.fogDensity = now.fog;
    around.exposure = now.exposure;
    if (!sun)
        return;
    sun->color = now.sun;
    sun->intensity = now.sunStrength;
    // Its light goes the other way than where it stands.
    sun->Object().SetRotation(Space::FromEuler({now.sunAngles.x, now.sunAngles.y + 180, 0}));
}
