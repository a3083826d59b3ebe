/*
 * Bits pass through a 32-bit window: new ones enter at the low end, and `count` tells how many low
 * ones still wait to be written. Older bits stay above them until they shift out, so the code
 * masks or narrows what it takes. An encoded group has six bits, a decoded one eight.
 */
#include "base/Base64.h"

#include <cstdint>

static constexpr std::string_view Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

std::string BytesToBase64(std::string_view bytes)
{
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    uint32_t bits = 0;
    int count = 0;
    for (const char byte : bytes) {
        bits = bits << 8 | uint8_t(byte);
        for (count += 8; count >= 6; count -= 6)
            text += Digits[bits >> (count - 6) & 63];
    }
    // A last byte alone leaves two bits, filled up with zeros below: "M" (77) gives 19, then 16,
    // so "TQ==".
    if (count > 0)
        text += Digits[bits << (6 - count) & 63];
    text.append((4 - text.size() % 4) % 4, '=');
    return text;
}

std::optional<std::string> Base64ToBytes(std::string_view text)
{
    std::string bytes;
    bytes.reserve(text.size() / 4 * 3);
    uint32_t bits = 0;
    int count = 0;
    for (const char c : text.substr(0, text.find('='))) {
        const uint32_t six = c >= 'A' && c <= 'Z'   ? uint32_t(c - 'A')
                             : c >= 'a' && c <= 'z' ? uint32_t(c - 'a' + 26)
                             : c >= '0' && c <= '9' ? uint32_t(c - '0' + 52)
                             : c == '+'             ? 62
                             : c == '/'             ? 63
                                                    : 64;
        if (six == 64)
            return std::nullopt;
        bits = bits << 6 | six;
        count += 6;
        if (count >= 8) {
            count -= 8;
            bytes.push_back(char(bits >> count));
        }
    }
    return bytes;
}
