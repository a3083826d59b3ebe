#include "meta/SoftSprite.h"

#include "engine/render/Texture.h"

#include <algorithm>

SpritePtr MakeSoftSprite(const std::string& name, int size, float border,
                         const std::function<float(const Vec2&)>& alphaAt)
{
    Image image{size, size, std::vector<uint8_t>(size_t(size) * size_t(size) * 4, 255)};
    size_t pixel = 0;
    for (int row = 0; row < size; ++row)
        for (int column = 0; column < size; ++column) {
            const Vec2 place = Vec2(float(column), float(size - 1 - row)) + 0.5f - float(size) / 2;
            image.pixels[pixel * 4 + 3] = uint8_t(std::clamp(alphaAt(place), 0.0f, 1.0f) * 255);
            ++pixel;
        }
    auto sprite = std::make_shared<Sprite>();
    sprite->name = name;
    sprite->texture = Texture::Make(name, std::move(image),
                                    {.content = TextureContent::Data, .repeats = false, .hasMipMaps = false});
    sprite->uvMin = {0, 1};
    sprite->uvMax = {1, 0};
    sprite->size = Vec2(float(size));
    sprite->border = Vec4(border);
    return sprite;
}
