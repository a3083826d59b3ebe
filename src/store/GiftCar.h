// Cars that come with a purchase or as a reward. One whose model can't be made now is written down, and
// stands there at the next start.
#pragma once

#include "economy/MarketCarV2.h"

#include <cstdint>
#include <optional>
#include <string_view>

namespace GiftCar {

void Give(int32_t carId, std::string_view source); // as they are on the first economy's streets

// In a condition that is the same all day for one `seed`. Nothing when there is no such model.
std::optional<Economy::MarketCarV2> DrawnV2(std::string_view modelId, std::string_view seed);
void GiveV2(std::string_view modelId, std::string_view source, std::string_view seed);
void GiveV2(const Economy::MarketCarV2& car, std::string_view source);

void GiveCheapest(std::string_view source);

}
