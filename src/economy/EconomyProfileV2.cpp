/*
 * Builds the default level curve and voucher tables, and answers questions that depend on a level,
 * a place or a lot. The lookups read the profile's current values, so overrides take effect at the
 * next call. Odds and car counts come back as references into the profile and must not outlive it,
 * while office and home levels are copies.
 */
#include "economy/EconomyProfileV2.h"

#include "base/Rounding.h"

#include <algorithm>

namespace Economy {

std::vector<int32_t> DefaultLevelCurve()
{
    std::vector<int32_t> curve;
    const auto add = [&](int32_t levels, int32_t xp) { curve.insert(curve.end(), levels, xp); };
    add(12, 250);
    add(2, 300);
    for (int32_t n = 25; n <= 37; n++) {
        // Splits 25 × n over two levels, the smaller half first: n = 25 gives 300 and 325, n = 26
        // gives 325 twice.
        add(1, 25 * (n / 2));
        add(1, 25 * (n - n / 2));
    }
    for (int32_t xp = 500; xp <= 900; xp += 25)
        add(2, xp);
    add(26, 1000);
    add(2, 250000);
    return curve;
}

// The rows that repairs and paint jobs have in common, from the price `from` on.
static void AddFrom80k(VoucherTable& t, int32_t from)
{
    // Starts at 5 vouchers for 32000 and ends at 11 for 80000. Paint passes 96000, which skips
    // this loop because it brings its own rows up to 80000.
    for (; from <= 80000; from += 8000)
        t.push_back({from, (from - 32000) / 8000 + 5});
    for (int32_t k = 0; k <= 4; k++)
        t.push_back({96000 + 16000 * k, 12 + k});
    for (int32_t i = 20; i <= 50; i++)
        t.push_back({200000 + 20000 * (i - 20), i});
}

VoucherTable RepairVoucherTable()
{
    VoucherTable table = {{4800, 1}, {8000, 2}, {12800, 3}, {24000, 4}};
    AddFrom80k(table, 32000);
    return table;
}

VoucherTable PaintVoucherTable()
{
    VoucherTable table;
    for (int32_t i = 1; i <= 10; i++)
        table.push_back({8000 * i, i});
    AddFrom80k(table, 96000);
    return table;
}

VoucherTable WashVoucherTable()
{
    return {{800, 1}, {1600, 2}, {3200, 3}, {4800, 4}, {6400, 5}, {8000, 6}, {9600, 7}};
}

// With the default of 2 levels per point, levels 1 and 2 are stage 1, and 3 and 4 are stage 2. The
// `max` keeps a setting of 0 from dividing by zero.
int32_t EconomyProfileV2::Stage(int32_t level) const
{
    return level < 2 ? level : (level - 1) / std::max(1, xp.levelsPerSkillPoint) + 1;
}

int32_t EconomyProfileV2::FirstLevelOfStage(int32_t stage) const
{
    if (stage < 2)
        return stage;
    // The inverse of `Stage`: stage 3 gives 2 × 2 + 1 = 5. Multiplying as doubles avoids integer
    // overflow before the result is saturated.
    return SaturateToInt32(static_cast<double>(std::max(1, xp.levelsPerSkillPoint)) * (stage - 1) + 1);
}

const std::vector<int32_t>& EconomyProfileV2::CarsPerDayFor(MarketLocation loc) const
{
    switch (loc) {
    case MarketLocation::Town:
        return market.carsPerDay.town;
    case MarketLocation::City:
        return market.carsPerDay.city;
    case MarketLocation::Scrapyard:
        return market.carsPerDay.scrapyard;
    case MarketLocation::Highlands:
        return market.carsPerDay.highlands;
    case MarketLocation::Main:
    case MarketLocation::Auction:
    case MarketLocation::Count:
        break;
    }
    // Places without a list of their own, such as the auction, share the main market's.
    return market.carsPerDay.main;
}

const std::vector<double>& EconomyProfileV2::TierOddsFor(MarketLocation loc) const
{
    switch (loc) {
    case MarketLocation::Town:
        return market.tierOdds.town;
    case MarketLocation::Main:
        return market.tierOdds.main;
    case MarketLocation::City:
        return market.tierOdds.city;
    case MarketLocation::Scrapyard:
        return market.tierOdds.scrapyard;
    case MarketLocation::Highlands:
        return market.tierOdds.highlands;
    case MarketLocation::Auction:
    case MarketLocation::Count:
        break;
    }
    return market.tierOdds.other;
}

const std::vector<double>& EconomyProfileV2::SealedOddsFor(MarketLocation loc) const
{
    switch (loc) {
    case MarketLocation::Town:
        return market.sealedOdds.town;
    case MarketLocation::City:
        return market.sealedOdds.city;
    case MarketLocation::Scrapyard:
        return market.sealedOdds.scrapyard;
    case MarketLocation::Highlands:
        return market.sealedOdds.highlands;
    case MarketLocation::Main:
    case MarketLocation::Auction:
    case MarketLocation::Count:
        break;
    }
    return market.sealedOdds.main;
}

template <typename Row>
static const Row* NearestRow(const std::vector<Row>& rows, int32_t index)
{
    if (rows.empty())
        return nullptr;
    // Negative indexes are raised to 0 before the cast, which would otherwise make them huge. With
    // four rows, index 9 gives the last.
    return &rows[std::min(static_cast<size_t>(std::max(0, index)), rows.size() - 1)];
}

const std::vector<double>& EconomyProfileV2::AuctionHallOdds(int32_t lot) const
{
    const std::vector<double>* const odds = NearestRow(auction.hallOdds, lot);
    // An empty hall table falls back to the general odds, so there is always a list to refer to.
    return odds ? *odds : market.tierOdds.other;
}

OfficeLevel EconomyProfileV2::Office(int32_t level) const
{
    const OfficeLevel* const row = NearestRow(office.levels, level);
    return row ? *row : OfficeLevel{};
}

HomeLevel EconomyProfileV2::Home(int32_t level) const
{
    const HomeLevel* const row = NearestRow(home.levels, level);
    return row ? *row : HomeLevel{};
}

int32_t EconomyProfileV2::RoundCoins(double v)
{
    return SaturateToInt32(RoundHalfAwayFromZero(v));
}

}
