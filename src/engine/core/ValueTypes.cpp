#include "engine/core/ValueTypes.h"

#include "base/NumberText.h"
#include "base/Unicode.h"

#include <charconv>
#include <span>

namespace {

// Exactly as many numbers as there are places, with blanks between.
bool ReadNumbers(std::string_view text, std::span<float> numbers)
{
    for (float& number : numbers) {
        text = Trim(text);
        const std::string_view word = text.substr(0, text.find(' '));
        text.remove_prefix(word.size());
        const auto value = TextToNumber(word);
        if (!value)
            return false;
        number = float(*value);
    }
    return IsBlank(text);
}

template <class T>
bool Store(T& value, const auto& read)
{
    if (!read)
        return false;
    value = T(*read);
    return true;
}

}

bool ValueFromText(bool& value, std::string_view text)
{
    value = text == "true";
    return value || text == "false";
}

bool ValueFromText(int32_t& value, std::string_view text)
{
    return Store(value, TextToInt32(text));
}

bool ValueFromText(int64_t& value, std::string_view text)
{
    return Store(value, TextToInt64(text));
}

bool ValueFromText(float& value, std::string_view text)
{
    return Store(value, TextToNumber(text));
}

bool ValueFromText(double& value, std::string_view text)
{
    return Store(value, TextToNumber(text));
}

bool ValueFromText(std::string& value, std::string_view text)
{
    value = text;
    return true;
}

bool ValueFromText(Vec2& value, std::string_view text)
{
    return ReadNumbers(text, {&value.x, 2});
}

bool ValueFromText(Vec3& value, std::string_view text)
{
    return ReadNumbers(text, {&value.x, 3});
}

bool ValueFromText(Vec4& value, std::string_view text)
{
    return ReadNumbers(text, {&value.x, 4});
}

bool ValueFromText(Mat4& value, std::string_view text)
{
    return ReadNumbers(text, {&value[0].x, 16});
}

bool ValueFromText(Quat& value, std::string_view text)
{
    Vec3 euler;
    if (!ValueFromText(euler, text))
        return false;
    value = Space::FromEuler(euler);
    return true;
}

bool ValueFromText(Color& value, std::string_view text)
{
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9))
        return false;
    uint32_t bits = 0;
    const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), bits, 16);
    if (error != std::errc() || end != text.data() + text.size())
        return false;
    if (text.size() == 7)
        bits = bits << 8 | 0xFF;
    value = {float(bits >> 24) / 255, float(bits >> 16 & 255) / 255, float(bits >> 8 & 255) / 255,
             float(bits & 255) / 255};
    return true;
}
