/*
 * Makes the laptop's list from one generator seeded by save, day and refresh count, so equal
 * inputs give equal offers. For each slot List draws a condition, prices the models still in the
 * pool in that condition, and picks one whose price suits the slot's share of the money. The
 * chosen model then leaves the pool. The slots share the generator, so a draw added or moved in an
 * earlier one changes those that follow.
 */
#include "economy/LaptopCarsV2.h"

#include "economy/CarValueV2.h"
#include "economy/EconomyProfileV2.h"
#include "economy/SeededRandom.h"
#include "economy/SellNegotiationV2.h"

#include <algorithm>
#include <functional>
#include <limits>
#include <string>

namespace Economy::LaptopCarsV2 {

int32_t Price(const EconomyProfileV2& p, const CarModelDefV2& model, const CarStateV2& state)
{
    const double value = CarValueV2::Value(p, model.max, state);
    const int32_t noListing = std::numeric_limits<int32_t>::max();
    const int32_t offer = SellNegotiationV2::FirstOffer(p, model.max, model.tier, value, noListing);
    // Buying at this price and selling at the first offer earns the margin, but for rounding: an
    // offer of 1,100 with a margin of 0.1 gives 1,000. The price never drops below one rounding
    // step.
    return std::max(p.price.round, CarValueV2::Round(offer / (1 + p.laptop.asIsMargin), p.price.round));
}

int32_t Discounted(const EconomyProfileV2& p, int32_t price)
{
    return std::max(p.price.round, CarValueV2::Round((1 - p.laptop.adDiscount) * price, p.price.round));
}

CarStateV2 State(const EconomyProfileV2& p, SeededRandom& rng)
{
    const LaptopValues& laptop = p.laptop;
    CarStateV2 state;
    // The order of the draws is part of the result: swapping two of them changes the condition
    // that a seed leads to.
    const double damage = rng.Range(laptop.damage.at(0), laptop.damage.at(1));
    state.body = PartsV2::Spread(damage, p.market.spawn.damageAllPartsAt, rng);
    const double paint = rng.Range(laptop.paint.at(0), laptop.paint.at(1));
    state.coat = PartsV2::Spread(paint, p.market.spawn.paintAllPartsAt, rng);
    state.fuel = rng.Range(laptop.fuel.at(0), laptop.fuel.at(1));
    state.dirt = rng.Range(laptop.dirt.at(0), laptop.dirt.at(1));
    return state;
}

std::vector<const CarModelDefV2*> Pool(const std::vector<CarModelDefV2>& catalog)
{
    std::vector<const CarModelDefV2*> pool;
    for (const CarModelDefV2& model : catalog) {
        if (model.Usable() && model.tier <= TiersV2::HighestNormal)
            pool.push_back(&model);
    }
    return pool;
}

namespace {

struct Band {
    double above;
    double upTo;
};

struct Priced {
    const CarModelDefV2* model = nullptr;
    int32_t price = 0;
};

}

// The lower bound is excluded and the upper one included, so a price on the shared edge belongs to
// one slot. With shares of 0.2, 0.5 and 0.9 and 10,000 coins, the cheap band runs from above 2,000
// to 5,000 and the fair one from there to 9,000; a car at 5,000 is cheap.
static Band BandOf(const LaptopValues& laptop, Slot slot, double money)
{
    switch (slot) {
    case Slot::Cheap:
        return {laptop.cheapMinOfMoney * money, laptop.cheapMaxOfMoney * money};
    case Slot::Fair:
        return {laptop.cheapMaxOfMoney * money, laptop.fairMaxOfMoney * money};
    case Slot::Dream:
        break;
    }
    return {laptop.dreamOfMoney.at(0) * money, laptop.dreamOfMoney.back() * money};
}

// The best price among those that count; of equal ones the first.
template <typename Better, typename Counts>
static const Priced* Best(const std::vector<Priced>& cars, Better isBetter, Counts counts)
{
    const Priced* best = nullptr;
    for (const Priced& car : cars) {
        if (counts(car.price) && (!best || isBetter(car.price, best->price)))
            best = &car;
    }
    return best;
}

// What a slot offers when no price lies in its band: null only without any car.
static const Priced* Nearest(const std::vector<Priced>& cars, Slot slot, const Band& band, double money)
{
    const auto isAny = [](int32_t) { return true; };
    // A dream should stay out of reach, so the cheapest car above the money comes first, and the
    // dearest of all only when the player could pay for each one.
    if (slot == Slot::Dream) {
        const Priced* const above = Best(cars, std::less{}, [&](int32_t price) { return price > money; });
        return above ? above : Best(cars, std::greater{}, isAny);
    }
    // The other slots take the dearest car that doesn't exceed the band, even from below it, and
    // the cheapest of all when they all cost more.
    const Priced* const within =
        Best(cars, std::greater{}, [&](int32_t price) { return price <= band.upTo; });
    return within ? within : Best(cars, std::less{}, isAny);
}

static const Priced* Choose(const std::vector<Priced>& cars, Slot slot, const Band& band, double money,
                            SeededRandom& rng)
{
    std::vector<const Priced*> inBand;
    for (const Priced& car : cars) {
        if (car.price > band.above && car.price <= band.upTo)
            inBand.push_back(&car);
    }
    // The result points into `cars`, which must stay unchanged while it is in use.
    return inBand.empty() ? Nearest(cars, slot, band, money) : inBand[rng.Index(inBand.size())];
}

int32_t MoneyFor(const EconomyProfileV2& p, const std::vector<CarModelDefV2>& catalog,
                 std::string_view saveId, int32_t dayIndex, int32_t refresh, int32_t money)
{
    int32_t dearest = 0;
    // Priced in the default condition, so that the limit doesn't depend on a draw.
    for (const CarModelDefV2* const model : Pool(catalog))
        dearest = std::max(dearest, Price(p, *model, {}));
    const int32_t most = dearest / 2; // with more, few models are left to choose from
    if (money <= most)
        return money;
    // A separate seed label keeps this draw apart from those of the list. If the dearest car costs
    // 100,000, a player with 50,000 keeps his sum, and one with more gets a sum between 5,000 and
    // 50,000.
    SeededRandom rng(MarketV2::Seed(saveId, dayIndex, "laptop money" + std::to_string(refresh)));
    return rng.Range(most / 10, most);
}

std::vector<LaptopCarV2> List(const EconomyProfileV2& p, const std::vector<CarModelDefV2>& catalog,
                              std::string_view saveId, int32_t dayIndex, int32_t refresh, int32_t money)
{
    SeededRandom rng(MarketV2::Seed(saveId, dayIndex, "laptop" + std::to_string(refresh)));
    std::vector<const CarModelDefV2*> pool = Pool(catalog);
    const double budget = std::max(0, money);
    std::vector<LaptopCarV2> offers;
    // Held to three because the index is cast to a slot, and there are three of those.
    for (int32_t i = 0; i < std::min(p.laptop.cars, 3); i++) {
        const Slot slot = static_cast<Slot>(i);
        LaptopCarV2 offer{{}, slot};
        // Drawn before the model is known: all candidates are priced in this same condition, and
        // the chosen price is valid for it alone.
        offer.car.state = State(p, rng);
        offer.car.km = rng.Range(p.laptop.km.at(0), p.laptop.km.at(1));

        std::vector<Priced> cars;
        for (const CarModelDefV2* const model : pool)
            cars.push_back({model, Price(p, *model, offer.car.state)});
        const Priced* const chosen = Choose(cars, slot, BandOf(p.laptop, slot, budget), budget, rng);
        // Happens only once the pool is empty, so later slots would find nothing either.
        if (!chosen)
            break;
        // Points into the caller's catalogue, which has to outlive the offers.
        offer.car.model = chosen->model;
        offer.car.ask = chosen->price;
        offers.push_back(offer);
        // Compares ids rather than pointers, so that catalogue entries sharing an id can't fill
        // two slots.
        std::erase_if(pool,
                      [&](const CarModelDefV2* model) { return model->ourCarId == chosen->model->ourCarId; });
    }
    return offers;
}

}
