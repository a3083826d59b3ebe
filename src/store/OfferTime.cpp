/*
 * Stores moments as text in the preferences and works out what is left of a period. Anything that
 * isn't a whole number from 0 up reads as -1, and a clock that was set back can't stretch a
 * period.
 */
#include "store/OfferTime.h"

#include "engine/core/Clock.h"
#include "engine/prefs/Prefs.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>

int64_t OfferTime::Now()
{
    constexpr int64_t In1970 = 62'135'596'800; // seconds since year 1
    return Clock::UtcTicks() / Clock::TicksPerSecond - In1970;
}

int64_t OfferTime::Get(std::string_view key)
{
    const std::string text = Prefs::GetText(key);
    int64_t moment = -1;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), moment);
    return error == std::errc() && end == text.data() + text.size() && moment >= 0 ? moment : -1;
}

void OfferTime::Set(std::string_view key, int64_t moment)
{
    Prefs::SetText(key, fmt::to_string(moment));
}

int64_t OfferTime::Began(std::string_view key)
{
    // -1 is never greater, so a missing moment stays missing.
    if (Get(key) > Now() + Hour) // machines correct their clocks by less
        Set(key, Now());
    return Get(key);
}

int64_t OfferTime::Left(int64_t began, int64_t period)
{
    // A day that began an hour ago has 82800 left; one that began in the future still gives 86400
    // and no more.
    return std::clamp<int64_t>(period - (Now() - began), 0, period);
}

std::string OfferTime::Text(int64_t seconds)
{
    const int64_t left = std::max<int64_t>(seconds, 0);
    return fmt::format("{:02}:{:02}:{:02}", left / Hour, left / 60 % 60, left % 60);
}
