/*
 * Holds wear as eight dials and moves it between them. The table Dials ties the indexes 0 to 7 to
 * the members; indexing, counting, rescaling and the text form go through it and so agree on one
 * order. WithMean scales the dials and has MoveExcess hand on what rises above 1. Spread asks
 * PartsToWear for a number of parts and draws which ones they are.
 */
#include "economy/PartsV2.h"

#include "base/NumberText.h"
#include "base/Rounding.h"
#include "economy/EconomyProfileV2.h"
#include "economy/SeededRandom.h"

#include <algorithm>
#include <array>
#include <stdexcept>

namespace Economy {

static constexpr double Nothing = 1e-12;

// The order gives each part its index and its place in the serialized text. It must match the
// constants from Hood to FirstDoor, and another order would misread text written before.
static constexpr double PartsV2::*Dials[PartsV2::Count] = {
    &PartsV2::hood,          &PartsV2::trunk,          &PartsV2::frontBumper,  &PartsV2::rearBumper,
    &PartsV2::doorFrontLeft, &PartsV2::doorFrontRight, &PartsV2::doorRearLeft, &PartsV2::doorRearRight,
};

static double PartsV2::*DialOf(int32_t part)
{
    if (part < 0 || part >= PartsV2::Count)
        throw std::out_of_range("no such car part: " + std::to_string(part));
    return Dials[part];
}

double& PartsV2::operator[](int32_t part)
{
    return this->*DialOf(part);
}

double PartsV2::operator[](int32_t part) const
{
    return this->*DialOf(part);
}

double PartsV2::Mean() const
{
    return (hood + trunk + frontBumper + rearBumper + doorFrontLeft + doorFrontRight + doorRearLeft +
            doorRearRight) *
           0.125;
}

int32_t PartsV2::Worn() const
{
    return static_cast<int32_t>(
        std::ranges::count_if(Dials, [this](auto dial) { return this->*dial > 1e-9; }));
}

double PartsV2::Clamp01(double v)
{
    return v < 0 ? 0 : v > 1 ? 1 : v;
}

PartsV2 PartsV2::All(double v)
{
    const double dial = Clamp01(v);
    return {dial, dial, dial, dial, dial, dial, dial, dial};
}

// Caps the dials at 1 and hands what they had above it to the others, in proportion to their wear or, where
// none has any, equally. False once nothing is left to hand on.
static bool MoveExcess(PartsV2& p)
{
    double excess = 0;
    double room = 0;
    int32_t below = 0;
    for (const auto part : Dials) {
        double& dial = p.*part;
        if (dial > 1) {
            excess += dial - 1;
            dial = 1;
        } else if (dial < 1) {
            room += dial;
            below++;
        }
    }
    if (excess <= Nothing || below == 0)
        return false;

    for (const auto part : Dials) {
        double& dial = p.*part;
        // With dials of 1.2, 0.4, 0.4 and five at 0, the excess of 0.2 over a room of 0.8 lifts
        // both 0.4 to 0.5; the zeros stay.
        if (dial < 1)
            dial += room > Nothing ? excess * dial / room : excess / below;
    }
    return true;
}

PartsV2 PartsV2::WithMean(const PartsV2& p, double mean)
{
    mean = Clamp01(mean);
    if (mean <= Nothing)
        return {};
    const double oldMean = p.Mean();
    if (oldMean <= Nothing)
        return All(mean);

    PartsV2 result;
    for (const auto part : Dials)
        result.*part = mean * p.*part / oldMean;
    // A pass that moves anything has capped at least one more dial and left another below 1, so
    // seven can do so at most and the eighth finds nothing to move.
    for (int pass = 0; pass < 8; pass++) {
        if (!MoveExcess(result))
            break;
    }
    return result;
}

// How many parts share the wear `total`: none can take more than 1.
static int32_t PartsToWear(double dial, double allPartsAt, double total)
{
    if (allPartsAt <= 0)
        return PartsV2::Count;
    // Wear of 0.3 with all parts at 1 gives 2.4, rounded to 2 parts. Their share of 2.4 / 2 = 1.2
    // is too much, so the loop goes on to 3 parts at 0.8. A trace of wear that rounds to 0 still
    // gets one part.
    const double parts = RoundHalfAwayFromZero(std::min(1.0, dial / allPartsAt) * PartsV2::Count);
    int32_t n = std::clamp(SaturateToInt32(parts), 1, PartsV2::Count);
    while (n < PartsV2::Count && total / n > 1)
        n++;
    return n;
}

PartsV2 PartsV2::Spread(double dial, double allPartsAt, SeededRandom& rng)
{
    dial = Clamp01(dial);
    if (dial <= Nothing)
        return {};
    const double total = dial * Count;
    const int32_t worn = PartsToWear(dial, allPartsAt, total);

    std::array<int32_t, Count> order = {0, 1, 2, 3, 4, 5, 6, 7};
    // All eight are shuffled however few get worn, so the number of worn parts doesn't change how
    // much is drawn from the generator.
    rng.Shuffle(order);
    PartsV2 parts;
    for (int32_t i = 0; i < worn; i++)
        parts[order[i]] = total / worn;
    return parts;
}

std::string PartsV2::Serialize() const
{
    std::string text;
    for (const auto part : Dials) {
        if (!text.empty())
            text += ',';
        text += NumberToText(this->*part);
    }
    return text;
}

bool PartsV2::TryParse(std::string_view s, PartsV2& p)
{
    p = {};
    // Checked first, so a wrong count of numbers leaves all dials at 0.
    if (std::ranges::count(s, ',') != Count - 1)
        return false;
    for (const auto part : Dials) {
        const size_t comma = std::min(s.find(','), s.size());
        const std::optional<double> dial = TextToNumber(s.substr(0, comma));
        if (!dial)
            return false;
        p.*part = Clamp01(*dial);
        s.remove_prefix(std::min(comma + 1, s.size()));
    }
    return true;
}

double PartsV2::Rate(const PartRates& r, int32_t part)
{
    switch (part) {
    case Hood:
        return r.hood;
    case Trunk:
        return r.trunk;
    case FrontBumper:
    case RearBumper:
        return r.bumper;
    // The four doors share one rate. An index outside 0 to 7 gets it too, where operator[] would
    // throw.
    default:
        return r.door;
    }
}

}
