#include "packages/sky/LampMap.h"

#include "engine/core/Members.h"
#include "engine/core/Names.h"
#include "engine/render/ShaderValues.h"
#include "engine/render/Texture.h"

#include <algorithm>
#include <cmath>

KIND(LampMap, Component)
{
    FIELD(lampHeight);
    FIELD(reach);
    FIELD(color);
}

namespace {

constexpr int MaxPixels = 1024;
constexpr float FinestPixel = 0.5f;       // metres
constexpr const char* LampNode = "Light"; // where a model's lamp shines from

const PropertyId picture("_NightLightTex"), rectangle("_NightLightRect"), heights("_NightLightHeight");

std::vector<Vec3> FindLamps()
{
    std::vector<Vec3> places;
    const NameEntry* lamps = Names::Find(LampNode);
    for (const SceneObject* lamp = lamps ? lamps->first : nullptr; lamp; lamp = Names::Next(lamp))
        places.push_back(lamp->Position());
    return places;
}

}

// The picture reaches as far as the light of the outermost lamps: cut off, it would end in a line on the
// ground. Besides colors it holds how high the ground lies that they shine on.
void LampMap::OnStarted()
{
    const std::vector<Vec3> lamps = FindLamps();
    if (lamps.empty())
        return;
    Vec3 lowest = lamps.front(), highest = lamps.front();
    for (const Vec3& lamp : lamps) {
        lowest = glm::min(lowest, lamp);
        highest = glm::max(highest, lamp);
    }
    Vec2 corner(lowest.x, lowest.z), end(highest.x, highest.z);
    const float rise = std::max(highest.y - lowest.y, 0.01f);
    corner -= reach + FinestPixel;
    end += reach + FinestPixel;
    const float cell = std::max(std::max(end.x - corner.x, end.y - corner.y) / MaxPixels, FinestPixel);
    const int width = int(std::ceil((end.x - corner.x) / cell));
    const int height = int(std::ceil((end.y - corner.y) / cell));
    const int around = int(std::ceil(reach / cell));

    std::vector<float> light(size_t(width) * size_t(height)), heightOfLight(light.size());
    for (const Vec3& lamp : lamps) {
        const Vec2 place = (Vec2(lamp.x, lamp.z) - corner) / cell;
        for (int z = std::max(int(place.y) - around, 0); z <= std::min(int(place.y) + around, height - 1);
             ++z)
            for (int x = std::max(int(place.x) - around, 0); x <= std::min(int(place.x) + around, width - 1);
                 ++x) {
                const float distance = glm::distance(place, Vec2(float(x) + 0.5f, float(z) + 0.5f)) * cell;
                const float square = distance * distance + lampHeight * lampHeight;
                const float facing = lampHeight / std::sqrt(square);
                const float fade = std::clamp(1 - distance / reach, 0.0f, 1.0f);
                const float share = lampHeight * lampHeight / square * facing * fade;
                light[size_t(z * width + x)] += share;
                heightOfLight[size_t(z * width + x)] += share * (lamp.y - lowest.y) / rise;
            }
    }

    Image image{width, height, {}};
    const auto add = [&image](float value) {
        image.pixels.push_back(uint8_t(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f));
    };
    for (size_t i = 0; i < light.size(); ++i) {
        for (const float channel : {color.r, color.g, color.b})
            add(light[i] * channel);
        add(heightOfLight[i] / std::max(light[i], 0.001f));
    }
    ShaderGlobals::SetTexture(picture, Texture::Make("LampMap", std::move(image),
                                                     {.content = TextureContent::Data, .repeats = false}));
    ShaderGlobals::SetVector(rectangle, {corner, 1 / (cell * float(width)), 1 / (cell * float(height))});
    ShaderGlobals::SetVector(heights, {lowest.y - lampHeight, 9, lampHeight, rise});
}

void LampMap::OnDestroyed()
{
    ShaderGlobals::SetTexture(picture, nullptr);
}
