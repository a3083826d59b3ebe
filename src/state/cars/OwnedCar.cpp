#include "state/cars/OwnedCar.h"

#include "engine/prefs/Prefs.h"
#include "state/ColorText.h"

#include <fmt/format.h>

#include <cmath>

std::string OwnedCar::KeyOf(const AnyCarKey& key) const
{
    return fmt::format("{}{}{}", key.prefix, id, key.ending);
}

std::string OwnedCar::KeyOf(const CarPartKey& kind, int32_t part) const
{
    return fmt::format("{}{}_CarId_{}", kind.prefix, part, id);
}

bool OwnedCar::Has(const AnyCarKey& key) const
{
    return !id.empty() && Prefs::Has(KeyOf(key));
}

void OwnedCar::Delete(const AnyCarKey& key)
{
    if (!id.empty())
        Prefs::Delete(KeyOf(key));
}

int32_t OwnedCar::Get(const CarKey<int32_t>& key, int32_t fallback) const
{
    return id.empty() ? fallback : Prefs::GetInt(KeyOf(key), fallback);
}

float OwnedCar::Get(const CarKey<float>& key, float fallback) const
{
    const float stored = id.empty() ? fallback : Prefs::GetFloat(KeyOf(key), fallback);
    return std::isfinite(stored) ? stored : fallback;
}

std::string OwnedCar::Get(const CarKey<std::string>& key, std::string_view fallback) const
{
    return id.empty() ? std::string(fallback) : Prefs::GetText(KeyOf(key), fallback);
}

Color OwnedCar::Get(const CarKey<Color>& key, const Color& fallback) const
{
    return Has(key) ? TextToColor(Prefs::GetText(KeyOf(key))) : fallback;
}

void OwnedCar::Set(const CarKey<int32_t>& key, int32_t value)
{
    if (!id.empty())
        Prefs::SetInt(KeyOf(key), value);
}

void OwnedCar::Set(const CarKey<float>& key, float value)
{
    if (!id.empty())
        Prefs::SetFloat(KeyOf(key), value);
}

void OwnedCar::Set(const CarKey<std::string>& key, std::string_view value)
{
    if (!id.empty())
        Prefs::SetText(KeyOf(key), value);
}

void OwnedCar::Set(const CarKey<Color>& key, const Color& value)
{
    if (!id.empty())
        Prefs::SetText(KeyOf(key), ColorToText(value));
}

bool OwnedCar::HasBought(const CarPartKey& kind, int32_t part) const
{
    return !id.empty() && Prefs::Has(KeyOf(kind, part));
}

void OwnedCar::SetBought(const CarPartKey& kind, int32_t part)
{
    if (!id.empty())
        Prefs::SetInt(KeyOf(kind, part), 1);
}

void OwnedCar::Erase()
{
    for (const AnyCarKey* key : CarKeys::All())
        if (key->afterCar == AfterCar::Erase)
            Delete(*key);
}
