#include "engine/render/FrameBlock.h"

#include "engine/core/Clock.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Environment.h"
#include "engine/render/Light.h"
#include "engine/render/Srgb.h"

#include <algorithm>

static Vec4 WithW(const Vec4& vector, float w)
{
    return {vector.x, vector.y, vector.z, w};
}

static void SetSky(FrameBlock& frame, const Environment& environment)
{
    static const PropertyId horizon("_HorizonColor"), sky("_SkyColor");
    const Material* material = environment.sky.get();
    frame.horizonColor = Srgb::ToLinear(material && material->Has(horizon) ? material->GetColor(horizon)
                                                                           : environment.fog.color);
    frame.skyColor = WithW(
        Srgb::ToLinear(material && material->Has(sky) ? material->GetColor(sky) : environment.fog.color),
        frame.skyColor.w);
}

static void SetFog(FrameBlock& frame, const Environment& environment)
{
    const Fog& fog = environment.fog;
    const Vec4 color = Srgb::ToLinear(fog.color);
    frame.fogColor = WithW(color, fog.density);
    frame.fogAway = WithW(Srgb::ToLinear(fog.away), fog.sunConcentration);
    frame.fogSun = WithW(frame.sunColor * color, fog.sunSideGlow);
    frame.fogStart.x = fog.start;
    frame.fogStart.w = fog.skyDistance;
    frame.fogShape = {fog.falloff, fog.base, fog.most, fog.sunScattering};
}

static float SquareDistance(const Light& lamp, const Vec3& point)
{
    const Vec3 way = lamp.Object().Position() - point;
    return glm::dot(way, way);
}

static void SetLamps(FrameBlock& frame, const Vec3& eye)
{
    std::array<const Light*, FrameBlock::MaxLamps> nearest{};
    size_t count = 0;
    for (const Light* lamp : Light::All()) {
        if (lamp->type == LightType::Sun || lamp->intensity <= 0 || (lamp->layers & 1) == 0)
            continue;
        size_t place = count;
        while (place > 0 && SquareDistance(*lamp, eye) < SquareDistance(*nearest[place - 1], eye))
            --place;
        if (place == nearest.size())
            continue;
        count = std::min(count + 1, nearest.size());
        std::move_backward(nearest.begin() + place, nearest.begin() + count - 1, nearest.begin() + count);
        nearest[place] = lamp;
    }
    frame.fogStart.y = float(count);
    for (size_t i = 0; i < count; ++i) {
        const Light& lamp = *nearest[i];
        const bool isSpot = lamp.type == LightType::Spot;
        const float outer = isSpot ? std::cos(glm::radians(lamp.angle / 2)) : -2;
        const float inner = isSpot ? std::cos(glm::radians(std::min(lamp.innerAngle, lamp.angle) / 2)) : -1;
        frame.lampPosition[i] = Vec4(lamp.Object().Position() - eye, lamp.range);
        frame.lampColor[i] = WithW(Srgb::ToLinear(lamp.color) * lamp.intensity, outer);
        frame.lampDirection[i] = Vec4(lamp.Object().Forward(), 1 / std::max(inner - outer, 0.001f));
    }
}

// Light that only grazes the ground leaves it grey. A low sun is seen where it is, but shines from 22
// degrees.
static Vec3 ShinesFrom(const Vec3& sun)
{
    constexpr float Lowest = 0.40f;
    return sun.y > 0 && sun.y < Lowest ? glm::normalize(Vec3(sun.x, Lowest, sun.z)) : sun;
}

FrameBlock FrameBlock::For(const View& view)
{
    const Environment& environment = Environment::Current();
    FrameBlock frame;
    frame.toClip = view.turnToClip;
    frame.cameraPosition = Vec4(view.position, float(std::fmod(Clock::GameTime(), 3600)));
    frame.rayRight = Vec4(view.rotation * Space::Right * view.slope.x, 0);
    frame.rayUp = Vec4(view.rotation * Space::Up * view.slope.y, 0);
    frame.rayForward = Vec4(view.Forward(), 0);

    if (const Light* sun = Light::Sun()) {
        frame.sunSeen = Vec4(-sun->Object().Forward(), 0);
        frame.sunDirection = Vec4(ShinesFrom(Vec3(frame.sunSeen)), 0);
        frame.sunColor = Srgb::ToLinear(sun->color) * sun->intensity;
    }
    frame.sunColor.w = environment.exposure;
    frame.ambientAbove = WithW(Srgb::ToLinear(environment.ambientAbove), environment.reflectionIntensity);
    frame.ambientBelow = Srgb::ToLinear(environment.ambientBelow);
    SetSky(frame, environment);
    SetFog(frame, environment);
    SetLamps(frame, view.position);
    return frame;
}
