// One car on offer, and how its model and its condition are drawn.
#pragma once

#include "economy/CarCatalogV2.h"
#include "economy/CarStateV2.h"
#include "economy/MarketLocation.h"

#include <cstdint>
#include <span>

namespace Economy {

class SeededRandom;
struct EconomyProfileV2;

struct MarketCarV2 {
    const CarModelDefV2* model = nullptr;
    CarStateV2 state;
    int32_t km = 0;
    bool isWreck = false;
    int32_t ask = 0;              // coins
    int32_t estimatedRepairs = 0; // coins, for wrecks

    bool operator==(const MarketCarV2&) const = default;
};

namespace MarketV2 {

using Models = std::span<const CarModelDefV2* const>; // in catalogue order

// A model by the weights of the tiers, or null. `exclude` holds `CarId`s.
const CarModelDefV2* PickModel(Models models, MarketLocation loc, std::span<const double> tierOdds,
                               SeededRandom& rng, std::span<const int32_t> exclude, bool sealedDraw);

MarketCarV2 SpawnNormal(const EconomyProfileV2& p, const CarModelDefV2& model, SeededRandom& rng);
MarketCarV2 SpawnWreck(const EconomyProfileV2& p, const CarModelDefV2& model, SeededRandom& rng);

CarStateV2 StarterState(const EconomyProfileV2& p, SeededRandom& rng);
PartsV2 DrawnParts(SeededRandom& rng, bool damage);

}

}
