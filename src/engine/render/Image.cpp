#include "engine/render/Image.h"

#include "engine/render/Srgb.h"

#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_STATIC
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STB_IMAGE_WRITE_STATIC
#include <stb/stb_image.h>
#include <stb/stb_image_write.h>

#include <algorithm>
#include <array>
#include <memory>
#include <stdexcept>

bool Image::ReadSize(const std::string& path, int& width, int& height)
{
    int channels = 0;
    return stbi_info(path.c_str(), &width, &height, &channels) != 0;
}

Image Image::Read(const std::string& path)
{
    Image image;
    int channels = 0;
    const std::unique_ptr<stbi_uc, decltype(&stbi_image_free)> data(
        stbi_load(path.c_str(), &image.width, &image.height, &channels, 4), &stbi_image_free);
    if (!data)
        throw std::runtime_error(path + ": " + stbi_failure_reason());
    image.pixels.assign(data.get(), data.get() + size_t(image.width) * size_t(image.height) * 4);
    return image;
}

void Image::WritePng(const std::string& path) const
{
    if (!stbi_write_png(path.c_str(), width, height, 4, pixels.data(), width * 4))
        throw std::runtime_error(path + ": can't be written");
}

static const std::array<float, 256>& LightOfSrgb()
{
    static const auto table = [] {
        std::array<float, 256> light;
        for (size_t i = 0; i < light.size(); ++i)
            light[i] = Srgb::ToLinear(float(i) / 255);
        return light;
    }();
    return table;
}

Image Image::Halved(bool isSrgb) const
{
    const std::array<float, 256>& light = LightOfSrgb();
    Image half{std::max(width / 2, 1), std::max(height / 2, 1), {}};
    half.pixels.resize(size_t(half.width) * size_t(half.height) * 4);
    for (int y = 0; y < half.height; ++y)
        for (int x = 0; x < half.width; ++x) {
            const int x0 = std::min(2 * x, width - 1), x1 = std::min(2 * x + 1, width - 1);
            const int y0 = std::min(2 * y, height - 1), y1 = std::min(2 * y + 1, height - 1);
            const uint8_t* from[4] = {
                &pixels[size_t(y0 * width + x0) * 4], &pixels[size_t(y0 * width + x1) * 4],
                &pixels[size_t(y1 * width + x0) * 4], &pixels[size_t(y1 * width + x1) * 4]};
            uint8_t* to = &half.pixels[size_t(y * half.width + x) * 4];
            for (int c = 0; c < 4; ++c) {
                if (isSrgb && c < 3)
                    to[c] = uint8_t(Srgb::FromLinear((light[from[0][c]] + light[from[1][c]] +
                                                      light[from[2][c]] + light[from[3][c]]) /
                                                     4) *
                                        255 +
                                    0.5f);
                else
                    to[c] = uint8_t((from[0][c] + from[1][c] + from[2][c] + from[3][c] + 2) / 4);
            }
        }
    return half;
}
