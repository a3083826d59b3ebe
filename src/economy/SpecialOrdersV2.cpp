/*
 * Draws special orders, checks cars against them and works out the payout. Create takes a row of
 * the profile that is open at the given level, then a model of that row's tier, and Matches later
 * compares a car with the resulting order. All draws start from save and order number alone, so
 * the same inputs, profile and catalog give the same order and the same gap.
 */
#include "economy/SpecialOrdersV2.h"

#include "economy/CarValueV2.h"

namespace Economy::SpecialOrdersV2 {

SeededRandom Rng(std::string_view saveId, int32_t orderNo)
{
    // The order number takes the place of the day in the seed, and "request" keeps the sequence
    // apart from others.
    return SeededRandom(MarketV2::Seed(saveId, orderNo, "request"));
}

std::vector<RequestTier> TiersFor(const EconomyProfileV2& p, int32_t level)
{
    const std::vector<RequestTier>& rows = p.orders.requests.tiers;
    std::vector<RequestTier> open;
    for (const RequestTier& row : rows) {
        // A levelMax of 0 or less means that the row has no upper limit.
        if (level >= row.levelMin && (row.levelMax <= 0 || level <= row.levelMax))
            open.push_back(row);
    }
    // A level that no row covers gets the first row, so the result is empty only if the profile
    // has no rows.
    if (open.empty() && !rows.empty())
        open.push_back(rows[0]);
    return open;
}

std::optional<SpecialOrderV2> Create(const EconomyProfileV2& p, const std::vector<CarModelDefV2>& catalog,
                                     std::string_view saveId, int32_t orderNo, double nowMinute,
                                     int32_t level)
{
    SeededRandom rng = Rng(saveId, orderNo);
    const std::vector<RequestTier> tiers = TiersFor(p, level);
    // Index divides by the count, so empty lists have to leave before each draw.
    if (tiers.empty())
        return std::nullopt;
    const RequestTier& row = tiers[rng.Index(tiers.size())];

    std::vector<const CarModelDefV2*> models;
    for (const CarModelDefV2& model : catalog) {
        if (model.Usable() && model.tier == row.tier)
            models.push_back(&model);
    }
    if (models.empty())
        return std::nullopt;
    const CarModelDefV2& model = *models[rng.Index(models.size())];
    // The last value is a point in time in minutes: 24 hours from minute 100 end at 1540.
    return SpecialOrderV2{model.id, row.maxKm, row.hours * 60.0 + nowMinute};
}

double GapMinutes(const EconomyProfileV2& p, std::string_view saveId, int32_t orderNo)
{
    const uint32_t apart = 100000; // keeps these draws away from those of the orders themselves
    SeededRandom rng =
        Rng(saveId, int32_t(uint32_t(orderNo) + apart)); // a damaged counter may stand at the end
    const std::vector<double>& wanted = p.orders.requests.gapDays;
    // An empty list in the profile falls back to the default of SpecialRequests, since front and
    // back need an element.
    const std::vector<double> days = wanted.empty() ? SpecialRequests().gapDays : wanted;
    // Only the first and last entries count. 0.5 and 1.5 days give 720 to below 2160 minutes, and
    // a single entry gives a fixed gap.
    return rng.Range(days.front(), days.back()) * 1440;
}

bool Matches(const SpecialOrderV2& order, const CarModelDefV2* model, int32_t km, bool isWreck)
{
    // A null model matches no order, and a car exactly at the kilometre limit still does.
    return model && model->id == order.modelId && !isWreck && km <= order.maxKm;
}

int32_t Payout(const EconomyProfileV2& p, const CarModelDefV2& model, double value)
{
    const std::vector<double>& fair = p.sell.fairByTier;
    const std::vector<double>& bonus = p.orders.requests.bonusByTier;
    const double price = fair.at(TiersV2::Row(model.tier, fair.size())) * value;
    // The bonus is in percent: 15 on a price of 10000 gives 11500 before rounding to the price
    // step.
    const double withBonus = price * (1 + bonus.at(TiersV2::Row(model.tier, bonus.size())) / 100);
    return CarValueV2::Round(withBonus, p.price.round);
}

}
