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

static constexpr int MaxPixels = 1024;
static constexpr float FinestPixel = 0.5f, PixelOfPlace = 0.2f; // metres
static constexpr const char* LampNode = "Light";                // where a model's lamp shines from

static const PropertyId picture("_NightLightTex"), rectangle("_NightLightRect"), heights("_NightLightHeight");

// The town's list has the lamps of all its models; those that are near stand there a second time. All are
// given as if they hung equally high above their ground.
std::vector<LampMap::Lamp> LampMap::FindLamps() const
{
    std::vector<Lamp> found;
    const NameEntry* lamps = Names::Find(LampNode);
    for (const SceneObject* lamp = lamps ? lamps->first : nullptr; lamp; lamp = Names::Next(lamp)) {
        const float size = lamp->Scale().y;
        const Vec3 place = lamp->Position() + Space::Up * (lampHeight * (1 - size));
        if (std::ranges::none_of(found,
                                 [&](const Lamp& other) { return glm::distance(other.place, place) < 0.2f; }))
            found.push_back({place, size});
    }
    return found;
}

void LampMap::Renew()
{
    if (const Ref<LampMap> map = Find::First<LampMap>())
        map->OnStarted();
}

void LampMap::OnStarted()
{
    const LampPicture town = Draw();
    if (!town.texture)
        return;
    ShaderGlobals::SetTexture(picture, town.texture);
    ShaderGlobals::SetVector(rectangle, town.rect);
    ShaderGlobals::SetVector(heights, town.height);
}

// The picture reaches as far as the light of the outermost lamps: cut off, it would end in a line on the
// ground.
LampPicture LampMap::Draw() const
{
    const std::vector<Lamp> lamps = FindLamps();
    Vec2 low(INFINITY), high(-INFINITY);
    for (const Lamp& lamp : lamps) {
        low = glm::min(low, Vec2(lamp.place.x, lamp.place.z));
        high = glm::max(high, Vec2(lamp.place.x, lamp.place.z));
    }
    low -= reach + FinestPixel;
    const Vec2 size = high + reach + FinestPixel - low;
    return Draw(lamps, low, size, std::max(std::max(size.x, size.y) / MaxPixels, FinestPixel));
}

LampPicture LampMap::Draw(const Vec2& corner, const Vec2& size) const
{
    std::vector<Lamp> lamps = FindLamps();
    std::erase_if(lamps, [&](const Lamp& lamp) {
        const Vec2 place(lamp.place.x, lamp.place.z);
        return glm::distance(place, glm::clamp(place, corner, corner + size)) > reach;
    });
    return Draw(lamps, corner, size, std::max(std::max(size.x, size.y) / MaxPixels, PixelOfPlace));
}

// Besides colors it holds how high the ground lies that they shine on.
LampPicture LampMap::Draw(const std::vector<Lamp>& lamps, const Vec2& corner, const Vec2& size,
                          float cell) const
{
    if (lamps.empty())
        return {};
    const auto [lowest, highest] =
        std::ranges::minmax(lamps, {}, [](const Lamp& lamp) { return lamp.place.y; });
    const float rise = std::max(highest.place.y - lowest.place.y, 0.01f);
    const int width = int(std::ceil(size.x / cell)), height = int(std::ceil(size.y / cell));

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
                heightOfLight[size_t(z * width + x)] += share * (lamp.place.y - lowest.place.y) / rise;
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
    return {Texture::Make("LampMap", std::move(image), {.content = TextureContent::Data, .repeats = false}),
            {corner, 1 / (cell * float(width)), 1 / (cell * float(height))},
            {lowest.place.y - lampHeight, 9, lampHeight, rise}};
}

void LampMap::OnDestroyed()
{
    ShaderGlobals::SetTexture(picture, nullptr);
}
