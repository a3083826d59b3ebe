#include "state/cars/PaintTraces.h"

#include "engine/render/Texture.h"

#include <algorithm>
#include <cmath>

static constexpr int Size = 64;
static constexpr float Turn = 4.2f; // radians from sill to sill, as in CarWear.glsl
static constexpr float Axis = 0.3f; // of the body's height, too
static constexpr double SecondsToAge = 0.12;
static constexpr uint32_t AgesToSlide = 4; // in which foam gets down by one pixel, some 4 cm

PaintTraces::PaintTraces(const Body& itsBody)
    : body(itsBody), pixels{Size, Size, std::vector<uint8_t>(size_t(4 * Size * Size))}
{
    picture = Texture::Make("PaintTraces", pixels,
                            {.content = TextureContent::Data, .repeats = false, .hasMipMaps = false});
}

uint8_t& PaintTraces::At(int row, int column, PaintTrace trace)
{
    return pixels.pixels[size_t(4 * (row * Size + column)) + size_t(trace)];
}

static float Middle(int pixel)
{
    return (float(pixel) + 0.5f) / Size;
}

float PaintTraces::Behind(const Vec3& place) const
{
    return body.nose - glm::dot(place, body.forward);
}

// Full up to half the way to the edge, at distance 1.
void PaintTraces::Add(int row, int column, PaintTrace trace, float amount, float distance)
{
    uint8_t& value = At(row, column, trace);
    const float more = 255 * amount * std::clamp(2 - 2 * distance, 0.0f, 1.0f);
    value = uint8_t(std::clamp(float(value) + more + 0.5f, 0.0f, 255.0f));
}

void PaintTraces::Touch(const Vec3& place, float radius, PaintTrace trace, float amount)
{
    const float across = glm::dot(place, glm::cross(body.up, body.forward));
    const float high = glm::dot(place, body.up) - body.bottom - Axis * body.height;
    const float turn = std::atan2(across, high), away = std::max(std::hypot(across, high), 0.2f);
    for (int row = 0; row < Size; ++row) {
        const float y = ((Middle(row) - 0.5f) * Turn - turn) * away * body.metres / radius;
        for (int column = 0; std::abs(y) < 1 && column < Size; ++column) {
            const float x = (Middle(column) * body.length - Behind(place)) * body.metres / radius;
            if (std::abs(x) < 1)
                Add(row, column, trace, amount, std::hypot(x, y));
        }
    }
}

void PaintTraces::TouchAllRound(const Vec3& place, float radius, PaintTrace trace, float amount)
{
    for (int column = 0; column < Size; ++column) {
        const float x = (Middle(column) * body.length - Behind(place)) * body.metres / radius;
        for (int row = 0; std::abs(x) < 1 && row < Size; ++row)
            Add(row, column, trace, amount, std::abs(x));
    }
}

void PaintTraces::Age(double now)
{
    if (now < nextAge)
        return;
    nextAge = now + SecondsToAge;
    if (++ages % AgesToSlide == 0)
        SlideFoam();
    for (size_t wet = size_t(PaintTrace::Wet); wet < pixels.pixels.size(); wet += 4)
        if (pixels.pixels[wet] > 0)
            --pixels.pixels[wet];
    picture->Redraw(pixels);
}

// From the roof's middle to both sills.
void PaintTraces::SlideFoam()
{
    const auto slide = [this](int below, int above, int column) {
        At(below, column, PaintTrace::Foam) = uint8_t(At(above, column, PaintTrace::Foam) * 63 / 64);
    };
    for (int column = 0; column < Size; ++column)
        for (int row = 0; row < Size / 2; ++row) {
            const int above = std::min(row + 1, Size / 2 - 1);
            slide(row, above, column);
            slide(Size - 1 - row, Size - 1 - above, column);
        }
}
