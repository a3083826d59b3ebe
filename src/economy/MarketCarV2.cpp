/*
 * Draws a model and then its condition, with each number coming from the caller's generator, so
 * the order of the draws decides what a seed yields. PickModel first draws a tier by weight and
 * then a model evenly within it. The spawn functions fill in condition, mileage and price for a
 * given model, and keep a pointer to it.
 */
#include "economy/MarketCarV2.h"

#include "economy/CarValueV2.h"
#include "economy/EconomyProfileV2.h"
#include "economy/SeededRandom.h"

#include <algorithm>
#include <array>

namespace Economy {

const CarModelDefV2* MarketV2::PickModel(Models models, MarketLocation loc, std::span<const double> tierOdds,
                                         SeededRandom& rng, std::span<const int32_t> exclude, bool sealedDraw)
{
    const auto isOffered = [&](const CarModelDefV2& model) {
        // A sealed draw ignores the place and rules out only the exclusive tier.
        const bool isAllowed =
            sealedDraw ? model.tier != TiersV2::Exclusive : CarCatalogV2::AllowedAt(model, loc);
        return isAllowed && std::ranges::find(exclude, model.ourCarId) == exclude.end();
    };
    std::array<size_t, TiersV2::Count> offered{};
    for (const CarModelDefV2* const model : models)
        offered[static_cast<size_t>(model->tier)] += isOffered(*model);

    std::array<double, TiersV2::Count> weights{};
    // Tiers without an offered model get no weight: odds of 50, 30 and 20 with the second tier
    // empty leave 50 and 20 to share the draw. Tiers beyond the end of `tierOdds` stay at zero.
    for (size_t tier = 0; tier < std::min(weights.size(), tierOdds.size()); tier++)
        weights[tier] = offered[tier] > 0 ? tierOdds[tier] : 0;
    const int32_t tier = rng.Weighted(weights);
    // A rounding error in the weights can end on the last tier, whether it has models or not.
    if (tier < 0 || offered[tier] == 0)
        return nullptr;

    size_t before = rng.Index(offered[tier]);
    for (const CarModelDefV2* const model : models) {
        // The countdown comes last in the condition so that it moves only on models that were
        // counted above. An index of 2 passes over two of them and returns the third.
        if (static_cast<int32_t>(model->tier) == tier && isOffered(*model) && before-- == 0)
            return model;
    }
    return nullptr;
}

MarketCarV2 MarketV2::SpawnNormal(const EconomyProfileV2& p, const CarModelDefV2& model, SeededRandom& rng)
{
    const SpawnState& spawn = p.market.spawn;
    MarketCarV2 car;
    car.model = &model;
    const double damage = rng.Range(spawn.damage.at(0), spawn.damage.at(1));
    const double paint = rng.Range(spawn.paint.at(0), spawn.paint.at(1));
    car.state.body = PartsV2::Spread(damage, spawn.damageAllPartsAt, rng);
    car.state.coat = PartsV2::Spread(paint, spawn.paintAllPartsAt, rng);
    car.state.fuel = rng.Range(spawn.fuel.at(0), spawn.fuel.at(1));
    car.state.dirt = rng.Range(spawn.dirt.at(0), spawn.dirt.at(1));
    car.km = rng.Range(spawn.km.at(0), spawn.km.at(1));
    // Follows the whole condition, since the price is worked out from it.
    car.ask = CarValueV2::Ask(p, model.max, car.state);
    return car;
}

MarketCarV2 MarketV2::SpawnWreck(const EconomyProfileV2& p, const CarModelDefV2& model, SeededRandom& rng)
{
    MarketCarV2 car;
    car.model = &model;
    car.isWreck = true;
    car.state.body = PartsV2::All(1);
    car.state.coat = PartsV2::All(1);
    car.state.fuel = p.wreck.fuel;
    car.state.dirt = 1;
    car.km = rng.Range(p.wreck.km.at(0), p.wreck.km.at(1));
    // A wreck's price is a drawn share of the model's `max`, not derived from its condition: 0.2
    // of 10,000 asks 2,000 before rounding.
    const double askOfMax = rng.Range(p.wreck.askMin, p.wreck.askMax);
    car.ask = CarValueV2::Round(askOfMax * model.max, p.price.round);
    car.estimatedRepairs = CarValueV2::Round(p.wreck.estimatedRepairs * model.max, p.price.round);
    return car;
}

PartsV2 MarketV2::DrawnParts(SeededRandom& rng, bool damage)
{
    PartsV2 parts;
    for (int32_t i = 0; i < PartsV2::Count; i++) {
        // Stretching by 1.01 and capping lets parts reach exactly 1: a draw of 0.995 would be
        // 1.00495 and becomes 1. For the coat the result is turned round, so there the cap gives
        // exactly 0.
        const double drawn = std::min(1.0, 1.01 * rng.NextDouble());
        parts[i] = damage ? drawn : 1 - drawn;
    }
    return parts;
}

CarStateV2 MarketV2::StarterState(const EconomyProfileV2& p, SeededRandom& rng)
{
    CarStateV2 state;
    state.body = DrawnParts(rng, true);
    state.coat = DrawnParts(rng, false);
    state.fuel = p.market.starter.fuel;
    state.dirt = p.market.starter.dirt;
    return state;
}

}
