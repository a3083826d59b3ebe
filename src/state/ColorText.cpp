/*
 * Turns a color into 17 bytes of Base64 text and back, copying the floats bit by bit so that they
 * return unchanged.
 */
#include "state/ColorText.h"

#include "base/Base64.h"

#include <bit>
#include <cstdint>

std::string ColorToText(const Color& color)
{
    std::string bytes(1, '\0');
    for (const float part : {color.r, color.g, color.b, color.a})
        for (int shift = 0; shift < 32; shift += 8)
            bytes += char(std::bit_cast<uint32_t>(part) >> shift);
    return BytesToBase64(bytes);
}

Color TextToColor(std::string_view text)
{
    const std::string bytes = Base64ToBytes(text).value_or("");
    // Text that isn't Base64 fails this test too.
    if (bytes.size() != 1 + 4 * sizeof(float) || bytes[0] != '\0')
        return {0, 0, 0, 0};
    const auto part = [&bytes](size_t first) {
        uint32_t bits = 0;
        // Without uint8_t, a negative char would set all higher bits.
        for (size_t i = 0; i < 4; ++i)
            bits |= uint32_t(uint8_t(bytes[first + i])) << 8 * i;
        return std::bit_cast<float>(bits);
    };
    return {part(1), part(5), part(9), part(13)};
}
