// One dial for each outer part of a car: how damaged the body or how worn the paint is there, from 0, as new,
// to 1.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Economy {

class SeededRandom;
struct PartRates;

struct PartsV2 {
    static constexpr int32_t Count = 8;
    static constexpr int32_t Hood = 0;
    static constexpr int32_t Trunk = 1;
    static constexpr int32_t FrontBumper = 2;
    static constexpr int32_t RearBumper = 3;
    static constexpr int32_t FirstDoor = 4;

    double hood = 0;
    double trunk = 0;
    double frontBumper = 0;
    double rearBumper = 0;
    double doorFrontLeft = 0;
    double doorFrontRight = 0;
    double doorRearLeft = 0;
    double doorRearRight = 0;

    bool operator==(const PartsV2&) const = default;

    // Throws std::out_of_range outside 0 to 7.
    double& operator[](int32_t part);
    double operator[](int32_t part) const;

    double Mean() const;
    int32_t Worn() const; // the number of parts with any wear

    static double Clamp01(double v);
    static PartsV2 All(double v);

    // The same parts with another mean. What a part can't take, because it is worn through, the others take.
    static PartsV2 WithMean(const PartsV2& p, double mean);

    // Wear with the mean `dial`, in equal shares on random parts; on all of them from `allPartsAt` on.
    // Takes seven outputs, or none when the dial is 0.
    static PartsV2 Spread(double dial, double allPartsAt, SeededRandom& rng);

    // Eight numbers joined by ",". Reading stops at the first bad one and leaves the dials after it at 0.
    std::string Serialize() const;
    static bool TryParse(std::string_view s, PartsV2& p);

    // The rate that a price list has for one part.
    static double Rate(const PartRates& r, int32_t part);
};

}
