// Customers who ask for a certain model: what they want, when the next one comes and what they pay.
#pragma once

#include "economy/CarCatalogV2.h"
#include "economy/EconomyProfileV2.h"
#include "economy/SeededRandom.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Economy {

struct SpecialOrderV2 {
    std::string modelId;
    int32_t maxKm = 0;
    double deadlineMinute = 0; // game minute
};

namespace SpecialOrdersV2 {

SeededRandom Rng(std::string_view saveId, int32_t orderNo);

// The rows open to a player level; the first one when there are none.
std::vector<RequestTier> TiersFor(const EconomyProfileV2& p, int32_t level);

// The order with this number, or nothing when no model can be asked for.
std::optional<SpecialOrderV2> Create(const EconomyProfileV2& p, const std::vector<CarModelDefV2>& catalog,
                                     std::string_view saveId, int32_t orderNo, double nowMinute,
                                     int32_t level);

// Game minutes to wait before the order with this number.
double GapMinutes(const EconomyProfileV2& p, std::string_view saveId, int32_t orderNo);

bool Matches(const SpecialOrderV2& order, const CarModelDefV2* model, int32_t km, bool isWreck);
int32_t Payout(const EconomyProfileV2& p, const CarModelDefV2& model, double value); // coins

}

}
