/*
 * Plans which car stands on which spot of a market for a day, and tells when a market is open.
 * DayPlan seeds one generator from save, day and place and leads a Planner through fixed steps:
 * count, order of spots, cars, starter car, then adjustments to the player. Each step takes its
 * numbers from that generator and works on the plan left by the one before, so moving a step
 * changes the plans of existing saves. An empty entry in a plan is a spot without a car. The
 * reserved spot is left out until the end, when a full day may still claim it.
 */
#include "economy/MarketV2.h"

#include "economy/CarValueV2.h"
#include "economy/EconomyProfileV2.h"

#include <algorithm>
#include <cstddef>
#include <memory_resource>
#include <numeric>
#include <utility>

namespace Economy {

namespace {

// Room on the stack for the lists that a plan needs on its way, so that only the plan itself is allocated.
struct Scratch {
    // Must be declared before `memory`, which is built on it. The resource gives nothing back
    // until it is destroyed and turns to the heap when the buffer is full, so containers that use
    // it have to be declared after it and mustn't outlive it.
    std::byte buffer[16 * 1024];
    std::pmr::monotonic_buffer_resource memory{buffer, sizeof buffer};
};

}

static bool Contains(std::span<const int32_t> numbers, int32_t number)
{
    return std::ranges::find(numbers, number) != numbers.end();
}

int32_t MarketV2::WeekdayFromSunday(int32_t dayIndex)
{
    // The remainder of a negative number is negative in C++, hence the second step: day -1 gives
    // -1, then 6, and day -7 gives 0.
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
    case MarketLocation::Highlands:
    case MarketLocation::Count:
        break;
    }
    return "highlands"; // also for an unknown place: its seeds and keys stay as they were
}

MarketV2::Hours MarketV2::HoursOf(const EconomyProfileV2& p, MarketLocation loc)
{
    const auto of = [](const std::vector<int32_t>& hours) { return Hours{hours.at(0), hours.at(1)}; };
    switch (loc) {
    case MarketLocation::Main:
        return of(p.market.hours.main);
    case MarketLocation::City:
        return of(p.market.hours.city);
    case MarketLocation::Town:
    case MarketLocation::Scrapyard:
    case MarketLocation::Auction:
    case MarketLocation::Highlands:
    case MarketLocation::Count:
        break;
    }
    // Places without hours of their own keep those of the whole day.
    return {p.time.dayStart, p.time.dayEnd};
}

static bool OpensOn(const EconomyProfileV2& p, MarketLocation loc, int32_t weekday)
{
    switch (loc) {
    case MarketLocation::Main:
        return Contains(p.market.days.main, weekday);
    case MarketLocation::City:
        return Contains(p.market.days.city, weekday);
    case MarketLocation::Auction:
        return Contains(p.market.days.auction, weekday);
    case MarketLocation::Highlands:
        return Contains(p.market.days.highlands, weekday);
    case MarketLocation::Town:
    case MarketLocation::Scrapyard:
    case MarketLocation::Count:
        break;
    }
    // Places without a list of days are open daily.
    return true;
}

bool MarketV2::IsOpen(const EconomyProfileV2& p, MarketLocation loc, int32_t dayIndex, double hour)
{
    const Hours hours = HoursOf(p, loc);
    // The opening hour counts as open and the closing hour doesn't: with 8 and 18, a visit at 8.0
    // gets in and one at 18.0 is too late.
    return OpensOn(p, loc, WeekdayFromSunday(dayIndex)) && hour >= hours.opens && hour < hours.closes;
}

static bool HasSpot(const MarketV2::Plan& plan, int32_t spot)
{
    return spot >= 0 && static_cast<size_t>(spot) < plan.size();
}

namespace {

// A plan in the making. Its steps share one generator, so their order is fixed.
class Planner {
public:
    // Keeps references to the profile and the request and a view of the models, so all three must
    // outlive the planner. Members are initialised in the order of their declaration, and `rng`
    // has to stay behind `request`, from which it takes its seed.
    Planner(const EconomyProfileV2& profile, MarketV2::Models usableModels,
            const MarketV2::PlanRequest& planRequest)
        : plan(planRequest.spots), p(profile), usable(usableModels), request(planRequest),
          rng(MarketV2::Seed(request.saveId, request.dayIndex, MarketV2::MarketKey(request.loc)))
    {
    }

    int32_t DrawCarCount();
    void DrawOrder(std::span<int32_t> spots); // in which they are filled, the reserved one last
    void Fill(std::span<const int32_t> spots);
    void DrawStarter(bool hasCars, int32_t firstSpot);
    void SuitPlayer();

    MarketV2::Plan plan;

private:
    void PlaceStarter(const CarModelDefV2& model, int32_t spot);

    const EconomyProfileV2& p;
    const MarketV2::Models usable;
    const MarketV2::PlanRequest& request;
    SeededRandom rng;
};

}

int32_t Planner::DrawCarCount()
{
    const std::vector<int32_t>& range = p.CarsPerDayFor(request.loc);
    const int32_t least = range.at(0);
    // With back() a list of one number serves as both bounds, and an upper bound below the lower
    // one is raised to it: {5, 3} draws from 5 to 5. The spots then cap the count.
    const int32_t most = std::max(least, range.back());
    return std::min(request.spots, rng.Range(least, most));
}

void Planner::DrawOrder(std::span<int32_t> spots)
{
    std::iota(spots.begin(), spots.end(), 0);
    rng.Shuffle(spots);
    const auto reserved = std::ranges::find(spots, request.reservedSpot);
    // Moves the reserved spot to the end and keeps the others in their order: 3, 0, 2, 1 with 0
    // reserved becomes 3, 2, 1, 0. Taking the first spots of the list then avoids it.
    if (reserved != spots.end())
        std::rotate(reserved, reserved + 1, spots.end());
}

// Puts a car on each of the spots, all of different models, until there are no more.
void Planner::Fill(std::span<const int32_t> spots)
{
    Scratch scratch;
    std::pmr::vector<int32_t> taken(&scratch.memory);
    taken.reserve(plan.size());
    // Starts from the cars already in the plan, because a second call for the reserved spot must
    // not repeat their models.
    for (const std::optional<MarketCarV2>& car : plan) {
        if (car)
            taken.push_back(car->model->ourCarId);
    }
    const std::vector<double>& odds = p.TierOddsFor(request.loc);
    for (const int32_t spot : spots) {
        const CarModelDefV2* const model = MarketV2::PickModel(usable, request.loc, odds, rng, taken, false);
        // No model is left for this place, so the remaining spots stay empty.
        if (!model)
            return;
        taken.push_back(model->ourCarId);
        plan[spot] = request.loc == MarketLocation::Scrapyard ? MarketV2::SpawnWreck(p, *model, rng)
                                                              : MarketV2::SpawnNormal(p, *model, rng);
    }
}

void Planner::DrawStarter(bool hasCars, int32_t firstSpot)
{
    const double roll = rng.NextDouble(); // taken everywhere, though only the town has a starter car
    // A forced starter comes without regard to the roll, even on a day without cars.
    const bool comes = request.forceStarter || (hasCars && roll < p.market.starter.chance);
    if (request.loc != MarketLocation::Town || !comes)
        return;
    const auto model = std::ranges::find(usable, p.market.starter.slot, &CarModelDefV2::slot);
    // Without a valid starter spot the car goes to the first spot in the drawn order.
    if (model != usable.end())
        PlaceStarter(**model, HasSpot(plan, request.starterSpot) ? request.starterSpot : firstSpot);
}

void Planner::PlaceStarter(const CarModelDefV2& model, int32_t spot)
{
    const std::vector<int32_t>& km = p.market.starter.km;
    // Draws a complete normal car first and then replaces its mileage. The price depends on the
    // condition only, so it holds until a forced starter gets a new condition below and has to be
    // priced again.
    MarketCarV2 car = MarketV2::SpawnNormal(p, model, rng);
    car.km = rng.Range(km.at(0), km.at(1));
    if (request.forceStarter) {
        car.state = MarketV2::StarterState(p, rng);
        car.ask = CarValueV2::Ask(p, model.max, car.state);
    }
    // Clears another car of the same model before the starter is placed; done afterwards, this
    // would remove the starter itself. The cleared spot isn't refilled here.
    for (std::optional<MarketCarV2>& other : plan) {
        if (other && other->model->ourCarId == model.ourCarId)
            other.reset();
    }
    plan[spot] = car;
}

// Something within the player's means, and the cheap cars far from the entrance.
void Planner::SuitPlayer()
{
    // -1 matches no spot, so without a forced starter each car may be replaced or moved.
    const int32_t keepSpot = request.forceStarter ? request.starterSpot : -1;
    const bool isForEveryone = request.loc == MarketLocation::Town || request.loc == MarketLocation::Main;
    // A negative budget switches this step off.
    if (isForEveryone && request.budget >= 0)
        MarketV2::EnsureAffordable(p, usable, request.loc, rng, plan, request.budget, keepSpot,
                                   request.reservedSpot);
    // Distances are used only when there is one for each spot, since they are looked up by spot
    // number.
    if (request.spotDistance.size() == plan.size())
        MarketV2::RankByDistance(plan, request.spotDistance, rng, keepSpot, request.reservedSpot);
}

MarketV2::Plan MarketV2::DayPlan(const EconomyProfileV2& p, const std::vector<CarModelDefV2>& catalog,
                                 const PlanRequest& request)
{
    // The steps below rely on at least one spot, as `order[0]` is read even when no car is drawn.
    if (request.spots <= 0)
        return {};
    Scratch scratch;
    // Lives in `scratch` and is viewed by the planner, so the three have to be declared in this
    // order.
    const std::pmr::vector<const CarModelDefV2*> usable =
        CarCatalogV2::UsableModels(catalog, &scratch.memory);
    Planner planner(p, usable, request);

    const int32_t drawnCount = planner.DrawCarCount();
    std::pmr::vector<int32_t> order(request.spots, &scratch.memory);
    planner.DrawOrder(order);
    const bool hasReserved = HasSpot(planner.plan, request.reservedSpot);
    // Leaves room for the reserved spot: of 8 spots with one reserved, a draw of 8 fills 7 for
    // now. `drawnCount` is kept, because it tells later that the eighth is wanted too.
    const int32_t count = std::clamp(drawnCount, 0, hasReserved ? request.spots - 1 : request.spots);
    planner.Fill(std::span(order).first(count));
    planner.DrawStarter(count > 0, order[0]);
    // Only the starter can be here, as the spots filled so far exclude this one.
    if (hasReserved)
        planner.plan[request.reservedSpot].reset();
    planner.SuitPlayer();

    // The tent's spot is needed after all when the day has a car for every spot.
    if (hasReserved && drawnCount == request.spots && request.loc != MarketLocation::Scrapyard)
        planner.Fill(std::span(&request.reservedSpot, 1));
    // The plan is a member of a local object, which a plain return would copy.
    return std::move(planner.plan);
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
        // One affordable car is enough, even on the kept spot. `taken` is then incomplete, which
        // does no harm as the caller stops too.
        if (plan[i]->ask <= budget)
            return std::nullopt;
        taken.push_back(plan[i]->model->ourCarId);
        // A car on the kept spot counts as taken but is no candidate for replacement.
        if (i != keepSpot && (!cheapest || plan[i]->ask < plan[*cheapest]->ask))
            cheapest = i;
    }
    // With a budget of 1,000, cars at 3,000 and 2,000 and an empty spot, the car at 2,000 makes
    // way and the empty spot stays empty.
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
    // The car that makes way frees its model, which may return in a condition that makes it
    // cheaper.
    if (place)
        std::erase(taken, place->model->ourCarId);

    std::pmr::vector<MarketCarV2> affordable(&scratch.memory);
    affordable.reserve(usable.size());
    std::optional<MarketCarV2> cheapest;
    for (const CarModelDefV2* const model : usable) {
        if (!CarCatalogV2::AllowedAt(*model, loc) || Contains(taken, model->ourCarId))
            continue;
        // Spawns one car for each model that is allowed and not taken, and each uses up random
        // numbers. The checks above therefore also decide what later draws yield.
        const MarketCarV2 car = SpawnNormal(p, *model, rng);
        if (car.ask <= budget)
            affordable.push_back(car);
        if (!cheapest || car.ask < cheapest->ask)
            cheapest = car;
    }

    // Picks at random among the affordable cars, so that it isn't the cheapest model each time. If
    // none fits the budget, the cheapest one drawn is used only where it helps: one at 800
    // replaces a car at 900, one at 950 doesn't.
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
        // Spots left out here keep their car, and empty ones stay empty: cars only trade places
        // among the listed spots.
        if (plan[i] && i != reservedSpot && i != keepSpot)
            spots.push_back(i);
    }
    if (spots.size() < 2)
        return;

    std::pmr::vector<int32_t> byPrice(spots, &scratch.memory);
    // The spot number settles equal prices, so the order is the same wherever this runs.
    std::ranges::sort(byPrice, {}, [&](int32_t spot) { return std::pair(plan[spot]->ask, spot); });
    // Each car's blurred rank, and where it stands in `byPrice`.
    std::pmr::vector<std::pair<double, size_t>> ranks(&scratch.memory);
    ranks.reserve(byPrice.size());
    // The noise lets neighbours in price swap: ranks 0 and 1 blurred to 0.7 and 0.4 change places.
    // Cars whose ranks differ by more than twice the noise can't.
    for (size_t i = 0; i < byPrice.size(); i++)
        ranks.emplace_back(static_cast<double>(i) + rng.Range(-PriceRankNoise, PriceRankNoise), i);
    std::ranges::sort(ranks);

    // Copied out before the first spot is written, since the plan is both source and target and a
    // car could otherwise be overwritten before it is moved.
    std::pmr::vector<MarketCarV2> cars(&scratch.memory);
    cars.reserve(ranks.size());
    for (const auto& [rank, i] : ranks)
        cars.push_back(*plan[byPrice[i]]);
    // The farthest spot comes first, the lower number on a tie, and so gets the car with the
    // lowest blurred rank. For distances of 5, 20 and 10 the order is 1, 2, 0, which leaves the
    // last and usually dearest car nearest to the entrance.
    std::ranges::sort(spots, {}, [&](int32_t spot) { return std::pair(-spotDistance[spot], spot); });
    for (size_t i = 0; i < spots.size(); i++)
        plan[spots[i]] = cars[i];
}

}
