/*
 * Supplies the economy's repeatable random numbers and the seeds for them. The whole state is one
 * 64-bit number that NextULong advances and mixes into an output; the other draws are built on
 * that output. Seed hashes save, day and place into a starting state, so its constants and the
 * order of its parts are as binding as the order of the draws.
 */
#include "economy/SeededRandom.h"

#include "base/Unicode.h"

#include <algorithm>
#include <charconv>
#include <utility>

namespace Economy {

uint64_t SeededRandom::NextULong()
{
    state += 0x9E3779B97F4A7C15;
    uint64_t z = state;
    z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9;
    z = (z ^ z >> 27) * 0x94D049BB133111EB;
    return z ^ z >> 31;
}

double SeededRandom::NextDouble()
{
    // The upper 53 bits fit a double exactly, and the largest result is 1 minus 2 to the power of
    // -53.
    return static_cast<double>(NextULong() >> 11) * 0x1p-53;
}

int32_t SeededRandom::Range(int32_t minInclusive, int32_t maxInclusive)
{
    const uint32_t min = static_cast<uint32_t>(minInclusive);
    // Unsigned arithmetic wraps where signed would overflow. For 3 to 7 the span is 5, and a
    // remainder of 0 to 4 is added to 3.
    const int32_t span = static_cast<int32_t>(static_cast<uint32_t>(maxInclusive) - min + 1);
    const uint64_t output = NextULong();
    // The span of all 32-bit numbers wraps to 0.
    const uint64_t offset = span == 0 ? output : output % static_cast<uint64_t>(int64_t{span});
    return static_cast<int32_t>(min + static_cast<uint32_t>(offset));
}

double SeededRandom::Range(double min, double max)
{
    return (max - min) * NextDouble() + min;
}

int32_t SeededRandom::Weighted(std::span<const double> weights)
{
    double total = 0;
    for (const double weight : weights)
        total += std::max(0.0, weight);
    if (total <= 0)
        return -1;

    const int32_t last = static_cast<int32_t>(weights.size()) - 1;
    double rest = total * NextDouble();
    // Weights 1 and 3 with a draw of 0.5 start at 2; taking off 1 leaves 1, so index 1 is
    // returned. The last index isn't tested: it takes whatever remains, rounding errors included.
    for (int32_t i = 0; i < last; i++) {
        rest -= std::max(0.0, weights[i]);
        if (rest < 0)
            return i;
    }
    return last;
}

size_t SeededRandom::Index(size_t count)
{
    return static_cast<size_t>(NextULong() % count);
}

void SeededRandom::Shuffle(std::span<int32_t> items)
{
    // Fisher-Yates from the end: each round settles one place, and the single item left over needs
    // no draw.
    for (size_t last = items.size(); last > 1; last--) {
        const size_t chosen = Index(last);
        std::swap(items[last - 1], items[chosen]);
    }
}

// FNV-1a, one step for each UTF-16 code unit.
static void AddToHash(uint64_t& hash, std::string_view text)
{
    while (!text.empty()) {
        char16_t units[2];
        // Characters beyond the first 65536 give two units, hence the room for two.
        const int count = ToUnits(TakeCharacter(text), units);
        for (int i = 0; i < count; i++)
            hash = (hash ^ units[i]) * 0x100000001B3;
    }
}

uint64_t MarketV2::Seed(std::string_view saveId, int32_t dayIndex, std::string_view locationId)
{
    // The longest value, -2147483648, takes 11 characters.
    char day[12];
    const char* const dayEnd = std::to_chars(day, day + sizeof day, dayIndex).ptr;

    uint64_t hash = 0xCBF29CE484222325;
    AddToHash(hash, saveId);
    // The separator keeps save "a1" on day 2 apart from save "a" on day 12.
    AddToHash(hash, "|");
    AddToHash(hash, std::string_view(day, dayEnd - day));
    AddToHash(hash, "|");
    AddToHash(hash, locationId);
    return hash;
}

}
