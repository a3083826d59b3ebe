#include "economy/MarketV2.h"

#include "economy/CarValueV2.h"
#include "economy/EconomyProfileV2.h"

#include <algorithm>
#include <cstddef>
#include <memory_resource>
#include <utility>

namespace Economy {

namespace {

// Room on the stack for the lists that a plan needs on its way, so that only the plan itself is allocated.
struct Scratch {
    std::byte buffer[16 * 1024];
    std::pmr::monotonic_buffer_resource memory{buffer, sizeof buffer};
};

}

static bool Contains(std::span<const int32_t> numbers, int32_t number)
{
    return std::ranges::find(numbers, number) != numbers.end();
}

int32_t MarketV2::Weekday(int32_t dayIndex)
{
    return (dayIndex % 7 + 7) % 7;
}

std::string_view MarketV2::MarketKey(MarketLocation loc)
{
    switch (loc) {
    case MarketLocation::Town:
        return "town";
    case MarketLocation::Main:
        return "main";
    case MarketLocation::City:
        return "city";
    case MarketLocation::Scrapyard:
        return "scrapyard";
    case MarketLocation::Auction:
        return "auction";
    default:
        return "highlands";
    }
}

bool MarketV2::IsOpen(const EconomyProfileV2& p, MarketLocation loc, int32_t dayIndex, double hour)
{
    const int32_t weekday = Weekday(dayIndex);
    const bool isDaytime = hour >= p.time.dayStart && hour < p.time.dayEnd;
    const auto isWithin = [hour](const std::vector<int32_t>& hours) {
        return hour >= hours.at(0) && hour < hours.at(1);
    };
    switch (loc) {
    case MarketLocation::Main:
        return Contains(p.market.days.main, weekday) && isWithin(p.market.hours.main);
    case MarketLocation::City:
        return Contains(p.market.days.city, weekday) && isWithin(p.market.hours.city);
    case MarketLocation::Auction:
        return Contains(p.market.days.auction, weekday) && isDaytime;
    case MarketLocation::Highlands:
        return Contains(p.market.days.highlands, weekday) && isDaytime;
    default:
        return isDaytime;
    }
}

static bool HasSpot(const MarketV2::Plan& plan, int32_t spot)
{
    return spot >= 0 && static_cast<size_t>(spot) < plan.size();
}

static int32_t CarCount(const EconomyProfileV2& p, const MarketV2::PlanRequest& request, SeededRandom& rng)
{
    const std::vector<int32_t>& range = p.CarsPerDayFor(request.loc);
    const int32_t least = range.at(0);
    const int32_t most = std::max(least, range.back());
    return std::min(request.spots, rng.Range(least, most));
}

// The order in which spots are filled; the reserved one comes last.
static std::pmr::vector<int32_t> SpotOrder(const MarketV2::PlanRequest& request, SeededRandom& rng,
                                           std::pmr::memory_resource* memory)
{
    std::pmr::vector<int32_t> order(request.spots, memory);
    for (int32_t i = 0; i < request.spots; i++)
        order[i] = i;
    rng.Shuffle(order);
    const auto reserved = std::ranges::find(order, request.reservedSpot);
    if (reserved != order.end())
        std::rotate(reserved, reserved + 1, order.end());
    return order;
}

// Puts a car on each of the spots, all of different models, until there are no more.
static void Fill(const EconomyProfileV2& p, MarketV2::Models usable, MarketLocation loc,
                 std::span<const int32_t> spots, SeededRandom& rng, MarketV2::Plan& plan)
{
    Scratch scratch;
    std::pmr::vector<int32_t> taken(&scratch.memory);
    taken.reserve(plan.size());
    for (const std::optional<MarketCarV2>& car : plan) {
        if (car)
            taken.push_back(car->model->ourCarId);
    }
    const std::vector<double>& odds = p.TierOddsFor(loc);
    for (const int32_t spot : spots) {
        const CarModelDefV2* const model = MarketV2::PickModel(usable, loc, odds, rng, taken, false);
        if (!model)
            return;
        taken.push_back(model->ourCarId);
        plan[spot] = loc == MarketLocation::Scrapyard ? MarketV2::SpawnWreck(p, *model, rng)
                                                      : MarketV2::SpawnNormal(p, *model, rng);
    }
}

static void PlaceStarter(const EconomyProfileV2& p, MarketV2::Models usable, bool isForced, int32_t spot,
                         SeededRandom& rng, MarketV2::Plan& plan)
{
    const StarterCar& starter = p.market.starter;
    const auto found = std::ranges::find(usable, starter.slot, &CarModelDefV2::slot);
    if (found == usable.end())
        return;
    const CarModelDefV2& model = **found;
    MarketCarV2 car = MarketV2::SpawnNormal(p, model, rng);
    car.km = rng.Range(starter.km.at(0), starter.km.at(1));
    if (isForced) {
        car.state = MarketV2::StarterState(p, rng);
        car.ask = CarValueV2::Ask(p, model.max, car.state);
    }
    for (std::optional<MarketCarV2>& other : plan) {
        if (other && other->model->ourCarId == model.ourCarId)
            other.reset();
    }
    plan[spot] = car;
}

MarketV2::Plan MarketV2::DayPlan(const EconomyProfileV2& p, const std::vector<CarModelDefV2>& catalog,
                                 const PlanRequest& request)
{
    Plan plan(std::max(0, request.spots));
    if (plan.empty())
        return plan;

    Scratch scratch;
    const std::pmr::vector<const CarModelDefV2*> usable =
        CarCatalogV2::UsableModels(catalog, &scratch.memory);
    SeededRandom rng(Seed(request.saveId, request.dayIndex, MarketKey(request.loc)));
    const int32_t drawnCount = CarCount(p, request, rng);
    const std::pmr::vector<int32_t> order = SpotOrder(request, rng, &scratch.memory);
    const bool hasReserved = HasSpot(plan, request.reservedSpot);
    const int32_t count = std::max(0, hasReserved ? std::min(drawnCount, request.spots - 1) : drawnCount);
    Fill(p, usable, request.loc, std::span(order).first(count), rng, plan);

    const double starterRoll = rng.NextDouble(); // taken everywhere, though only the town has a starter car
    const bool isStarterDay = starterRoll < p.market.starter.chance && count > 0;
    if (request.loc == MarketLocation::Town && (isStarterDay || request.forceStarter)) {
        const int32_t spot = HasSpot(plan, request.starterSpot) ? request.starterSpot : order[0];
        PlaceStarter(p, usable, request.forceStarter, spot, rng, plan);
    }
    if (hasReserved)
        plan[request.reservedSpot].reset();

    const int32_t keepSpot = request.forceStarter ? request.starterSpot : -1;
    const bool isForEveryone = request.loc == MarketLocation::Town || request.loc == MarketLocation::Main;
    if (isForEveryone && request.budget >= 0)
        EnsureAffordable(p, usable, request.loc, rng, plan, request.budget, keepSpot, request.reservedSpot);
    if (request.spotDistance.size() == plan.size())
        RankByDistance(plan, request.spotDistance, rng, keepSpot, request.reservedSpot);

    const bool isFullDay = drawnCount == request.spots;
    if (hasReserved && isFullDay && request.loc != MarketLocation::Scrapyard)
        Fill(p, usable, request.loc, std::span(&request.reservedSpot, 1), rng, plan);
    return plan;
}

// The spot whose car may make way for an affordable one: that of the cheapest car, else the first empty one.
// Collects the cars on the market in `taken`; nothing when one of them is affordable or every spot is kept.
static std::optional<int32_t> SpotForAffordable(const MarketV2::Plan& plan, int32_t budget, int32_t keepSpot,
                                                int32_t reservedSpot, std::pmr::vector<int32_t>& taken)
{
    std::optional<int32_t> cheapest;
    std::optional<int32_t> empty;
    for (int32_t i = 0; i < static_cast<int32_t>(plan.size()); i++) {
        if (i == reservedSpot)
            continue;
        if (!plan[i]) {
            empty = empty.value_or(i);
            continue;
        }
        if (plan[i]->ask <= budget)
            return std::nullopt;
        taken.push_back(plan[i]->model->ourCarId);
        if (i != keepSpot && (!cheapest || plan[i]->ask < plan[*cheapest]->ask))
            cheapest = i;
    }
    return cheapest ? cheapest : empty;
}

void MarketV2::EnsureAffordable(const EconomyProfileV2& p, Models usable, MarketLocation loc,
                                SeededRandom& rng, Plan& plan, int32_t budget, int32_t keepSpot,
                                int32_t reservedSpot)
{
    Scratch scratch;
    std::pmr::vector<int32_t> taken(&scratch.memory);
    taken.reserve(plan.size());
    const std::optional<int32_t> spot = SpotForAffordable(plan, budget, keepSpot, reservedSpot, taken);
    if (!spot)
        return;
    std::optional<MarketCarV2>& place = plan[*spot];
    if (place)
        std::erase(taken, place->model->ourCarId);

    std::pmr::vector<MarketCarV2> affordable(&scratch.memory);
    affordable.reserve(usable.size());
    std::optional<MarketCarV2> cheapest;
    for (const CarModelDefV2* const model : usable) {
        if (!CarCatalogV2::AllowedAt(*model, loc) || Contains(taken, model->ourCarId))
            continue;
        const MarketCarV2 car = SpawnNormal(p, *model, rng);
        if (car.ask <= budget)
            affordable.push_back(car);
        if (!cheapest || car.ask < cheapest->ask)
            cheapest = car;
    }

    if (!affordable.empty())
        place = affordable[rng.Index(affordable.size())];
    else if (cheapest && (!place || place->ask > cheapest->ask))
        place = cheapest;
}

void MarketV2::RankByDistance(Plan& plan, std::span<const double> spotDistance, SeededRandom& rng,
                              int32_t keepSpot, int32_t reservedSpot)
{
    Scratch scratch;
    std::pmr::vector<int32_t> spots(&scratch.memory);
    spots.reserve(plan.size());
    for (int32_t i = 0; i < static_cast<int32_t>(plan.size()); i++) {
        if (plan[i] && i != reservedSpot && i != keepSpot)
            spots.push_back(i);
    }
    if (spots.size() < 2)
        return;

    std::pmr::vector<int32_t> byPrice(spots, &scratch.memory);
    std::ranges::sort(byPrice, {}, [&](int32_t spot) { return std::pair(plan[spot]->ask, spot); });
    std::pmr::vector<std::pair<double, size_t>> ranks(
        &scratch.memory); // blurred rank, then place in `byPrice`
    ranks.reserve(byPrice.size());
    for (size_t i = 0; i < byPrice.size(); i++)
        ranks.emplace_back(static_cast<double>(i) + rng.Range(-PriceRankNoise, PriceRankNoise), i);
    std::ranges::sort(ranks);

    std::pmr::vector<MarketCarV2> cars(&scratch.memory);
    cars.reserve(ranks.size());
    for (const auto& [rank, i] : ranks)
        cars.push_back(*plan[byPrice[i]]);
    std::ranges::sort(spots, {}, [&](int32_t spot) { return std::pair(-spotDistance[spot], spot); });
    for (size_t i = 0; i < spots.size(); i++)
        plan[spots[i]] = cars[i];
}

}
