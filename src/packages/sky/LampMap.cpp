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

std::vector<Vec2> FindLamps()
{
    std::vector<Vec2> places;
    const NameEntry* lamps = Names::Find(LampNode);
    for (const SceneObject* lamp = lamps ? lamps->first : nullptr; lamp; lamp = Names::Next(lamp))
        places.emplace_back(lamp->Position().x, lamp->Position().z);
    return places;
}

}

// The picture reaches as far as the light of the outermost lamps: cut off, it would end in a line on the
// ground.
void LampMap::OnStarted()
{
    const std::vector<Vec2> lamps = FindLamps();
    if (lamps.empty())
        return;
    Vec2 corner = lamps.front(), end = lamps.front();
    for (const Vec2& lamp : lamps) {
        corner = glm::min(corner, lamp);
        end = glm::max(end, lamp);
    }
    corner -= reach + FinestPixel;
    end += reach + FinestPixel;
    const float cell = std::max(std::max(end.x - corner.x, end.y - corner.y) / MaxPixels, FinestPixel);
    const int width = int(std::ceil((end.x - corner.x) / cell));
    const int height = int(std::ceil((end.y - corner.y) / cell));
    const int around = int(std::ceil(reach / cell));

    std::vector<float> light(size_t(width) * size_t(height));
    for (const Vec2& lamp : lamps) {
        const Vec2 place = (lamp - corner) / cell;
        for (int z = std::max(int(place.y) - around, 0); z <= std::min(int(place.y) + around, height - 1);
             ++z)
            for (int x = std::max(int(place.x) - around, 0); x <= std::min(int(place.x) + around, width - 1);
                 ++x) {
                const float distance = glm::distance(place, Vec2(float(x) + 0.5f, float(z) + 0.5f)) * cell;
                const float square = distance * distance + lampHeight * lampHeight;
                const float facing = lampHeight / std::sqrt(square);
                const float fade = std::clamp(1 - distance / reach, 0.0f, 1.0f);
                light[size_t(z * width + x)] += lampHeight * lampHeight / square * facing * fade;
            }
    }

    Image image{width, height, {}};
    for (const float value : light)
        for (const float channel : {color.r, color.g, color.b, 1.0f})
            image.pixels.push_back(uint8_t(std::clamp(value * channel, 0.0f, 1.0f) * 255 + 0.5f));
    ShaderGlobals::SetTexture(picture, Texture::Make("LampMap", std::move(image),
                                                     {.content = TextureContent::Data, .repeats = false}));
    ShaderGlobals::SetVector(rectangle, {corner, 1 / (cell * float(width)), 1 / (cell * float(height))});
    ShaderGlobals::SetVector(heights, {0, 9, lampHeight, 0});
}

void LampMap::OnDestroyed()
{
    ShaderGlobals::SetTexture(picture, nullptr);
}
