#include "engine/prefs/PrefSeal.h"

#include <zlib.h>

#include <cmath>

namespace {

uint32_t Add(uint32_t sum, const void* bytes, size_t count)
{
    return uint32_t(crc32_z(sum, static_cast<const Bytef*>(bytes), count));
}

uint32_t SumOfRow(const std::string& key, const PrefValue& value)
{
    const uint8_t type = uint8_t(value.index());
    uint32_t sum = Add(Add(0, key.data(), key.size()), &type, sizeof(type));
    if (const auto* text = std::get_if<std::string>(&value))
        return Add(sum, text->data(), text->size());
    if (const auto* whole = std::get_if<int32_t>(&value))
        return Add(sum, whole, sizeof(*whole));
    if (const auto* single = std::get_if<float>(&value); single && !std::isnan(*single)) // NaN has many forms
        return Add(sum, single, sizeof(*single));
    return sum;
}

}

int32_t PrefSeal::SumOf(const PrefValues& rows)
{
    uint32_t sum = 0; // in whatever order they come
    for (const auto& [key, value] : rows)
        sum += SumOfRow(key, value);
    return int32_t(sum);
}

PrefSeal::State PrefSeal::TakeFrom(PrefValues& rows)
{
    const auto seal = rows.extract(std::string(Key));
    if (!seal)
        return State::None;
    return seal.mapped() == PrefValue(SumOf(rows)) ? State::Whole : State::Broken;
}
