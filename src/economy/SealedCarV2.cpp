/*
 * Works out when a market's tent holds a sealed car, its price in gems, the odds of each price
 * band and the car itself. Reveal seeds its generator from save, day and place, so the result can
 * be worked out again instead of being stored. PriceOdds reckons with the same tier weights
 * without drawing, so a change to how models are chosen has to be made on both sides.
 */
#include "economy/SealedCarV2.h"

#include "economy/BuyNegotiationV2.h"
#include "economy/EconomyProfileV2.h"
#include "economy/MarketV2.h"

#include <algorithm>
#include <string>

namespace Economy::SealedCarV2 {

SeededRandom Rng(std::string_view saveId, int32_t day, MarketLocation loc)
{
    // The suffix gives the tent a sequence of its own, apart from other draws that use the same
    // market key.
    return SeededRandom(MarketV2::Seed(saveId, day, std::string(MarketV2::MarketKey(loc)) + "_sealedcar"));
}

// The place's entry in a table by place, or null for places without a tent.
template <typename Table>
static auto* EntryOf(Table& table, MarketLocation loc)
{
    switch (loc) {
    case MarketLocation::Town:
        return &table.town;
    case MarketLocation::Main:
        return &table.main;
    case MarketLocation::City:
        return &table.city;
    case MarketLocation::Scrapyard:
        return &table.scrapyard;
    case MarketLocation::Highlands:
        return &table.highlands;
    case MarketLocation::Auction:
    case MarketLocation::Count:
        break;
    }
    // The cast gives null the type of the other returns, which `auto*` needs to settle on one
    // type, const or not.
    return static_cast<decltype(&table.town)>(nullptr);
}

bool TentDay(const EconomyProfileV2& p, MarketLocation loc, int32_t dayIndex)
{
    const std::vector<int32_t>* const days = EntryOf(p.market.sealedCar.days, loc);
    return days && std::ranges::find(*days, MarketV2::WeekdayFromSunday(dayIndex)) != days->end();
}

int32_t PriceGems(const EconomyProfileV2& p, MarketLocation loc)
{
    const int32_t* const gems = EntryOf(p.market.sealedCar.gems, loc);
    // A place without an entry falls back to the price of `main`.
    return gems ? *gems : p.market.sealedCar.gems.main;
}

int32_t WithAd(const EconomyProfileV2& p, int32_t gems)
{
    // A discount of 0.2 on 50 gems passes 40 to GemsUp.
    return BuyNegotiationV2::GemsUp(p, (1 - p.market.sealedCar.adDiscount) * gems);
}

const std::vector<int32_t>& PriceBandEdges(const EconomyProfileV2& p)
{
    return p.market.sealedBandEdges;
}

size_t Band(const EconomyProfileV2& p, int32_t value)
{
    const std::vector<int32_t>& edges = PriceBandEdges(p);
    // With edges 1000 and 2000, 999 is in band 0, 1000 in band 1 and 2500 in band 2. The edges
    // must ascend, since the first one above the value decides.
    return std::ranges::find_if(edges, [&](int32_t edge) { return value < edge; }) - edges.begin();
}

std::array<std::vector<const CarModelDefV2*>, TiersV2::Count>
TierModels(const std::vector<CarModelDefV2>& catalog)
{
    std::array<std::vector<const CarModelDefV2*>, TiersV2::Count> models;
    for (const CarModelDefV2& model : catalog) {
        // The tier serves as an index into the array, so the exclusive tier is sorted out before
        // that.
        if (model.Usable() && model.tier != TiersV2::Exclusive)
            models[static_cast<size_t>(model.tier)].push_back(&model);
    }
    return models;
}

std::vector<double> PriceOdds(const EconomyProfileV2& p, const std::vector<CarModelDefV2>& catalog,
                              MarketLocation loc)
{
    std::vector<double> odds(PriceBandEdges(p).size() + 1);
    const auto models = TierModels(catalog);
    const std::vector<double>& weights = p.SealedOddsFor(loc);
    const size_t tiers = std::min(models.size(), weights.size());
    double sum = 0;
    // A tier without models adds nothing, which spreads its weight over the others in proportion.
    for (size_t tier = 0; tier < tiers; tier++)
        sum += models[tier].empty() ? 0 : weights[tier];
    // Nothing can come out, so all bands stay at 0 and the division below is avoided.
    if (sum <= 0)
        return odds;

    for (size_t tier = 0; tier < tiers; tier++) {
        // With weights 60, 30 and 10 and the third tier empty, the sum is 90. Two models in the
        // first tier then add 33.3 percent each to their bands.
        for (const CarModelDefV2* const model : models[tier])
            odds[Band(p, model->max)] += weights[tier] * 100 / sum / static_cast<double>(models[tier].size());
    }
    return odds;
}

std::optional<MarketCarV2> Reveal(const EconomyProfileV2& p, const std::vector<CarModelDefV2>& catalog,
                                  std::string_view saveId, int32_t day, MarketLocation loc)
{
    SeededRandom rng = Rng(saveId, day, loc);
    rng.NextULong(); // the first two outputs are left out, and must stay so for the cars that players know
    rng.NextULong();
    const auto usable = CarCatalogV2::UsableModels(catalog);
    const CarModelDefV2* const model = MarketV2::PickModel(usable, loc, p.SealedOddsFor(loc), rng, {}, true);
    if (!model)
        return std::nullopt;
    return MarketV2::SpawnNormal(p, *model, rng);
}

}
