#include "packages/sky/LampMap.h"

#include "engine/core/Find.h"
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

struct Lamp {
    Vec3 place;
    float size;
};

// The town's list has the lamps of all its models; those that are near stand there a second time.
std::vector<Lamp> FindLamps()
{
    std::vector<Lamp> found;
    const NameEntry* lamps = Names::Find(LampNode);
    for (const SceneObject* lamp = lamps ? lamps->first : nullptr; lamp; lamp = Names::Next(lamp)) {
        const Vec3 place = lamp->Position();
        if (std::ranges::none_of(found,
                                 [&](const Lamp& other) { return glm::distance(other.place, place) < 0.2f; }))
            found.push_back({place, lamp->Scale().y});
    }
    return found;
}

}

void LampMap::Renew()
{
    if (const Ref<LampMap> map = Find::First<LampMap>())
        map->OnStarted();
}

// The picture reaches as far as the light of the outermost lamps: cut off, it would end in a line on the
// ground. Besides colors it holds how high the ground lies that they shine on.
void LampMap::OnStarted()
{
    std::vector<Lamp> lamps = FindLamps();
    if (lamps.empty())
        return;
    Vec3 lowest(INFINITY), highest(-INFINITY);
    for (Lamp& lamp : lamps) {
        lamp.place.y += lampHeight * (1 - lamp.size); // as if all hung equally high above their ground
        lowest = glm::min(lowest, lamp.place);
        highest = glm::max(highest, lamp.place);
    }
    Vec2 corner(lowest.x, lowest.z), end(highest.x, highest.z);
    const float rise = std::max(highest.y - lowest.y, 0.01f);
    corner -= reach + FinestPixel;
    end += reach + FinestPixel;
    const float cell = std::max(std::max(end.x - corner.x, end.y - corner.y) / MaxPixels, FinestPixel);
    const int width = int(std::ceil((end.x - corner.x) / cell));
    const int height = int(std::ceil((end.y - corner.y) / cell));

    std::vector<float> light(size_t(width) * size_t(height)), heightOfLight(light.size());
    for (const Lamp& lamp : lamps) {
        const float lampHigh = lampHeight * lamp.size, lampReach = reach * lamp.size;
        const int around = int(std::ceil(lampReach / cell));
        const Vec2 place = (Vec2(lamp.place.x, lamp.place.z) - corner) / cell;
        for (int z = std::max(int(place.y) - around, 0); z <= std::min(int(place.y) + around, height - 1);
             ++z)
            for (int x = std::max(int(place.x) - around, 0); x <= std::min(int(place.x) + around, width - 1);
                 ++x) {
                const float distance = glm::distance(place, Vec2(float(x) + 0.5f, float(z) + 0.5f)) * cell;
                const float square = distance * distance + lampHigh * lampHigh;
                const float facing = lampHigh / std::sqrt(square);
                const float fade = std::clamp(1 - distance / lampReach, 0.0f, 1.0f);
                const float share = lampHigh * lampHigh / square * facing * fade;
                light[size_t(z * width + x)] += share;
                heightOfLight[size_t(z * width + x)] += share * (lamp.place.y - lowest.y) / rise;
            }
    }

    Image image{width, height, {}};
    const auto add = [&image](float value) {
        image.pixels.push_back(uint8_t(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f));
    };
    for (size_t i = 0; i < light.size(); ++i) {
        for (const float channel : {color.r, color.g, color.b})
            add(std::min(light[i], 1.0f) * channel); // where pools meet they stay as warm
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
