// The seven price bands of cars, A the cheapest. F cars come only out of sealed tents, G cars only at
// Highlands.
#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>

namespace Economy {

enum class TierV2 : int32_t { A, B, C, D, E, F, G };

namespace TiersV2 {

inline constexpr int32_t Count = 7;
inline constexpr TierV2 Sealed = TierV2::F;
inline constexpr TierV2 Exclusive = TierV2::G;
inline constexpr TierV2 HighestNormal = TierV2::E; // the last one with a row of its own in tables by tier
inline constexpr int32_t TuningClass[] = {230, 345, 460, 690, 1150};

std::string_view Letter(TierV2 tier);

// One letter, in either case, with white space around. Otherwise false, and the tier is A.
bool TryParse(std::string_view s, TierV2& tier);

// The tier's row in a table of `rows` rows.
size_t Row(TierV2 tier, size_t rows);

}

}
