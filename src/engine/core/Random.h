// Chance for everything that needn't be computed again: prices of a day come from the economy's own
// generator, footsteps and buyers' moods from here.
//
// The same seed gives the same values on every machine, and each call takes exactly one step.
#pragma once

#include <concepts>
#include <cstdint>
#include <deque>
#include <initializer_list>

class Random {
public:
    explicit Random(uint64_t seed) : state(seed) {}

    float Value();                                  // 0 included, 1 never
    float Between(float from, float to);            // both bounds included
    int32_t WholeBetween(int32_t from, int32_t to); // both bounds included
    int32_t Below(int32_t bound);                   // 0 to bound - 1; 0 when there is nothing below the bound

    // Between(0, 1) might mean either: say WholeBetween(0, 1) or Between(0.0f, 1.0f).
    template <std::integral Whole>
    float Between(Whole from, Whole to) = delete;

    // The next calls follow these fractions (0 included, 1 never) in place of the generator.
    void Script(std::initializer_list<double> fractions) { scripted.assign(fractions); }

    // The one that the game shares; each start of the program seeds it anew. Assign to it to fix the seed.
    static Random& Shared();

private:
    double Next();

    uint64_t state;
    std::deque<double> scripted;
};
