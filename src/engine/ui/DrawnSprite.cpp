#include "engine/ui/DrawnSprite.h"

#include "engine/render/Texture.h"

#include <algorithm>
#include <cmath>

SpritePtr DrawnSprite::Make(const std::string& name, int width, int height, const Paint& paint, float border)
{
    Image image{width, height, {}};
    for (int row = 0; row < height; ++row)
        for (int column = 0; column < width; ++column) {
            const Color color =
                paint({float(column) + 0.5f - float(width) / 2, float(height) / 2 - float(row) - 0.5f});
            for (const float part : {color.r, color.g, color.b, color.a})
                image.pixels.push_back(uint8_t(std::lrint(std::clamp(part, 0.0f, 1.0f) * 255)));
        }
    return std::make_shared<Sprite>(Sprite{
        .name = name,
        .texture = Texture::Make(name, std::move(image),
                                 {.content = TextureContent::Data, .repeats = false, .hasMipMaps = false}),
        .uvMin = {0, 1},
        .uvMax = {1, 0},
        .size = {float(width), float(height)},
        .border = Vec4(border)});
}
