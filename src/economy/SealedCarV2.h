// The mystery car in a market's tent: when there is one, what it costs and what comes out.
#pragma once

#include "economy/MarketCarV2.h"
#include "economy/SeededRandom.h"

#include <array>
#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

namespace Economy::SealedCarV2 {

SeededRandom Rng(std::string_view saveId, int32_t day, MarketLocation loc);

bool TentDay(const EconomyProfileV2& p, MarketLocation loc, int32_t dayIndex);

int32_t PriceGems(const EconomyProfileV2& p, MarketLocation loc);
int32_t WithAd(const EconomyProfileV2& p, int32_t gems); // after an advert

// Price bands group the cars that may come out; a band begins at its edge.
const std::vector<int32_t>& PriceBandEdges(const EconomyProfileV2& p);
size_t Band(const EconomyProfileV2& p, int32_t value);

// The models of each tier that a tent may hold.
std::array<std::vector<const CarModelDefV2*>, TiersV2::Count>
TierModels(const std::vector<CarModelDefV2>& catalog);

// The chance of each band in percent, as `Reveal` draws.
std::vector<double> PriceOdds(const EconomyProfileV2& p, const std::vector<CarModelDefV2>& catalog,
                              MarketLocation loc);

// The same car for the same save, day and place.
std::optional<MarketCarV2> Reveal(const EconomyProfileV2& p, const std::vector<CarModelDefV2>& catalog,
                                  std::string_view saveId, int32_t day, MarketLocation loc);

}
