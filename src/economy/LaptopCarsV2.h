// The daily offers on the office laptop: a cheap, a fair and a dream car for the player's money.
#pragma once

#include "economy/MarketCarV2.h"

#include <cstdint>
#include <string_view>
#include <vector>

namespace Economy {

struct LaptopCarV2;

namespace LaptopCarsV2 {

enum class Slot : int32_t { Cheap, Fair, Dream };

// At most one offer for each slot. `refresh` counts how often the player has asked for others that day, and
// `money` is what he had when the list was first made.
std::vector<LaptopCarV2> List(const EconomyProfileV2& p, const std::vector<CarModelDefV2>& catalog,
                              std::string_view saveId, int32_t dayIndex, int32_t refresh, int32_t money);

// The money that a list goes by. Whoever could pay for nearly any car would find the same dearest ones on
// every list: for him it is drawn anew each time.
int32_t MoneyFor(const EconomyProfileV2& p, const std::vector<CarModelDefV2>& catalog,
                 std::string_view saveId, int32_t dayIndex, int32_t refresh, int32_t money);

int32_t Price(const EconomyProfileV2& p, const CarModelDefV2& model, const CarStateV2& state);
int32_t Discounted(const EconomyProfileV2& p, int32_t price); // after an advert

CarStateV2 State(const EconomyProfileV2& p, SeededRandom& rng);
std::vector<const CarModelDefV2*> Pool(const std::vector<CarModelDefV2>& catalog);

}

struct LaptopCarV2 {
    MarketCarV2 car;
    LaptopCarsV2::Slot slot = LaptopCarsV2::Slot::Cheap;

    int32_t Price() const { return car.ask; }
};

}
