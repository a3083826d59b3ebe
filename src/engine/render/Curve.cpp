#include "engine/render/Curve.h"

#include "base/NumberText.h"
#include "base/Unicode.h"
#include "engine/core/ValueTypes.h"

#include <algorithm>

// The first key after a time.
template <class Key>
static auto Next(const std::vector<Key>& keys, float time)
{
    return std::upper_bound(keys.begin(), keys.end(), time,
                            [](float at, const Key& key) { return at < key.time; });
}

float Curve::At(float time) const
{
    const auto next = Next(keys, time);
    if (keys.empty())
        return 0;
    if (next == keys.begin())
        return keys.front().value;
    const CurveKey& from = next[-1];
    if (next == keys.end())
        return from.value;

    const float length = next->time - from.time;
    const float t = (time - from.time) / length, t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * from.value + (t3 - 2 * t2 + t) * from.slopeOut * length +
           (3 * t2 - 2 * t3) * next->value + (t3 - t2) * next->slopeIn * length;
}

bool ValueFromText(Curve& curve, std::string_view text)
{
    curve.keys.clear();
    while (!text.empty()) {
        const std::string_view part = text.substr(0, text.find(',')), key = Trim(part);
        const size_t gap = std::min(key.find(' '), key.size());
        const std::optional<double> time = TextToNumber(key.substr(0, gap)),
                                    value = TextToNumber(key.substr(gap));
        if (!time || !value)
            return false;
        curve.keys.push_back({float(*time), float(*value), 0, 0});
        text.remove_prefix(std::min(part.size() + 1, text.size()));
    }
    return true;
}

bool ValueFromText(Gradient& gradient, std::string_view text)
{
    gradient.keys.clear();
    while (!text.empty()) {
        const std::string_view key = text.substr(0, text.find(','));
        const size_t color = key.find('#');
        ColorKey& read = gradient.keys.emplace_back();
        if (color == key.npos || !ValueFromText(read.time, Trim(key.substr(0, color))) ||
            !ValueFromText(read.color, Trim(key.substr(color))))
            return false;
        text.remove_prefix(std::min(key.size() + 1, text.size()));
    }
    return true;
}

Color Gradient::At(float time) const
{
    const auto next = Next(keys, time);
    if (keys.empty())
        return {};
    if (next == keys.begin())
        return keys.front().color;
    const ColorKey& from = next[-1];
    if (next == keys.end())
        return from.color;
    return Mix(from.color, next->color, (time - from.time) / (next->time - from.time));
}
