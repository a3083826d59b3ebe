#include "packages/sky/LampMap.h"

#include "engine/core/Members.h"
#include "engine/core/Names.h"
#include "engine/render/ShaderValues.h"
#include "engine/render/Texture.h"

#include <algorithm>
#include <cmath>

KIND(LampMap, Component)
{
    FIELD(corner);
    FIELD(size);
    FIELD(lampHeight);
    FIELD(reach);
    FIELD(color);
}

namespace {

constexpr int Pixels = 512;
constexpr const char* LampNode = "Light"; // where a model's lamp shines from

const PropertyId picture("_NightLightTex"), rectangle("_NightLightRect"), heights("_NightLightHeight");

}

void LampMap::OnStarted()
{
    std::vector<float> light(size_t(Pixels) * Pixels);
    const float cell = size / Pixels;
    const int around = int(std::ceil(reach / cell));
    const NameEntry* lamps = Names::Find(LampNode);
    for (const SceneObject* lamp = lamps ? lamps->first : nullptr; lamp; lamp = Names::Next(lamp)) {
        const Vec2 place = (Vec2(lamp->Position().x, lamp->Position().z) - corner) / cell;
        for (int z = std::max(int(place.y) - around, 0); z <= std::min(int(place.y) + around, Pixels - 1);
             ++z)
            for (int x = std::max(int(place.x) - around, 0); x <= std::min(int(place.x) + around, Pixels - 1);
                 ++x) {
                const float distance = glm::distance(place, Vec2(float(x) + 0.5f, float(z) + 0.5f)) * cell;
                const float square = distance * distance + lampHeight * lampHeight;
                const float facing = lampHeight / std::sqrt(square);
                const float fade = std::clamp(1 - distance / reach, 0.0f, 1.0f);
                light[size_t(z * Pixels + x)] += lampHeight * lampHeight / square * facing * fade;
            }
    }

    Image image{Pixels, Pixels, {}};
    for (const float value : light)
        for (const float channel : {color.r, color.g, color.b, 1.0f})
            image.pixels.push_back(uint8_t(std::clamp(value * channel, 0.0f, 1.0f) * 255 + 0.5f));
    ShaderGlobals::SetTexture(picture, Texture::Make("LampMap", std::move(image),
                                                     {.content = TextureContent::Data, .repeats = false}));
    ShaderGlobals::SetVector(rectangle, {corner, 1 / size, 1 / size});
    ShaderGlobals::SetVector(heights, {0, 9, lampHeight, 0});
}

void LampMap::OnDestroyed()
{
    ShaderGlobals::SetTexture(picture, nullptr);
}
