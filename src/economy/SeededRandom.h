// The generator behind every draw of the economy, and the seeds that it starts from.
//
// A computation builds its own generator and takes the outputs in a fixed order. That order belongs to the
// players' saves: whoever changes it gives them other cars.
#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <string_view>

namespace Economy {

// SplitMix64. Every operation takes exactly one output unless it says otherwise.
class SeededRandom {
public:
    explicit SeededRandom(uint64_t seed) : state(seed) {}
    bool operator==(const SeededRandom&) const = default;

    uint64_t NextULong();
    double NextDouble(); // 0 to 1, never 1
    int32_t Range(int32_t minInclusive, int32_t maxInclusive);
    double Range(double min, double max); // never `max`

    // An index, drawn by weight; negative weights count as 0. Without any weight -1, and no output is taken.
    int32_t Weighted(std::span<const double> weights);

    size_t Index(size_t count); // below `count`, which is above 0

    // Into random order, with one output less than there are items.
    void Shuffle(std::span<int32_t> items);

private:
    uint64_t state;
};

namespace MarketV2 {

// The seed of one computation: `locationId` says what is drawn, so that no two features share a sequence.
uint64_t Seed(std::string_view saveId, int32_t dayIndex, std::string_view locationId);

}

}
