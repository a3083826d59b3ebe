// The names of the profile's fields, one table for each group. Whatever reads or changes the profile by name
// goes through them, so a new field must stand in its group's table too.
#pragma once

#include "economy/EconomyProfileV2.h"

#include <string_view>
#include <tuple>

namespace Economy {

// Ties a field's name to the member itself, not to a copy: a write through the reference changes
// the profile. It must not outlive the group it came from, and its name must point at text that
// lasts, as the string literals below do.
template <typename T>
struct Field {
    std::string_view name;
    T& value;
};

// Lets Field{"coins", g.coins} take T from the member. T is the member's own type without a
// reference, so an entry keeps its exact type and a reader can tell a number from a nested group.
template <typename T>
Field(std::string_view, T&) -> Field<T>;

// The argument's type picks the overload, so a caller hands over a group and gets its table. The
// result is a tuple, since entries can differ in type; it is walked with std::apply or a fold, not
// by an index at run time. The non-const reference keeps temporaries out, whose fields would be
// gone before the table is used.
inline auto Fields(StartValues& g)
{
    return std::tuple(Field{"coins", g.coins}, Field{"gems", g.gems});
}

inline auto Fields(TimeValues& g)
{
    return std::tuple(Field{"speed", g.speed}, Field{"dayStart", g.dayStart}, Field{"dayEnd", g.dayEnd},
                      Field{"tutorialHold", g.tutorialHold}, Field{"tutorialDays", g.tutorialDays},
                      Field{"tutorialDay1", g.tutorialDay1});
}

inline auto Fields(ValueValues& g)
{
    return std::tuple(Field{"floor", g.floor}, Field{"conditionWeight", g.conditionWeight},
                      Field{"tutorialMin", g.tutorialMin});
}

// The names floor and conditionWeight stand in the table of ValueValues too. A name has to be
// unique only within its own table; the group decides which member it means.
inline auto Fields(AskValues& g)
{
    return std::tuple(Field{"floor", g.floor}, Field{"conditionWeight", g.conditionWeight},
                      Field{"round", g.round});
}

// The strings are spelt like their members, but the compiler doesn't compare the two. When a
// member is renamed, its string can stay, and must stay if overrides written with the old name are
// still to find it.
inline auto Fields(WearValues& g)
{
    return std::tuple(Field{"dirtPerHourParked", g.dirtPerHourParked},
                      Field{"dirtPerHourDriving", g.dirtPerHourDriving}, Field{"fuelPerKm", g.fuelPerKm},
                      Field{"crashMinKmh", g.crashMinKmh}, Field{"crashPartDamage", g.crashPartDamage});
}

// Of the tables by place, this one alone lists hillScrapyard and other, so a name that is valid
// here can be unknown in SealedOdds or MarketDays.
inline auto Fields(TierOdds& g)
{
    return std::tuple(Field{"town", g.town}, Field{"main", g.main}, Field{"city", g.city},
                      Field{"scrapyard", g.scrapyard}, Field{"hillScrapyard", g.hillScrapyard},
                      Field{"highlands", g.highlands}, Field{"other", g.other});
}

// Here city stands before main, in the other tables by place behind it. Entries are found by name,
// so the order carries no meaning, and the same position in two tables can be two places.
inline auto Fields(SealedOdds& g)
{
    return std::tuple(Field{"town", g.town}, Field{"city", g.city}, Field{"main", g.main},
                      Field{"scrapyard", g.scrapyard}, Field{"highlands", g.highlands});
}

inline auto Fields(SealedDays& g)
{
    return std::tuple(Field{"scrapyard", g.scrapyard}, Field{"town", g.town}, Field{"main", g.main},
                      Field{"city", g.city}, Field{"highlands", g.highlands});
}

// Has the same names in the same order as SealedDays, yet needs a table of its own: overloads go
// by type, and these are two types.
inline auto Fields(SealedGems& g)
{
    return std::tuple(Field{"scrapyard", g.scrapyard}, Field{"town", g.town}, Field{"main", g.main},
                      Field{"city", g.city}, Field{"highlands", g.highlands});
}

inline auto Fields(SealedTent& g)
{
    return std::tuple(Field{"minLevel", g.minLevel}, Field{"fromDay", g.fromDay}, Field{"days", g.days},
                      Field{"gems", g.gems}, Field{"adDiscount", g.adDiscount});
}

inline auto Fields(PerMarketRange& g)
{
    return std::tuple(Field{"town", g.town}, Field{"main", g.main}, Field{"city", g.city},
                      Field{"scrapyard", g.scrapyard}, Field{"highlands", g.highlands});
}

// There is no entry for town or scrapyard, so an override can't name days for them in this group.
inline auto Fields(MarketDays& g)
{
    return std::tuple(Field{"main", g.main}, Field{"city", g.city}, Field{"highlands", g.highlands},
                      Field{"auction", g.auction});
}

inline auto Fields(MarketHours& g)
{
    return std::tuple(Field{"main", g.main}, Field{"city", g.city});
}

inline auto Fields(SpawnState& g)
{
    return std::tuple(Field{"damage", g.damage}, Field{"paint", g.paint}, Field{"fuel", g.fuel},
                      Field{"dirt", g.dirt}, Field{"km", g.km}, Field{"damageAllPartsAt", g.damageAllPartsAt},
                      Field{"paintAllPartsAt", g.paintAllPartsAt});
}

inline auto Fields(StarterCar& g)
{
    return std::tuple(Field{"chance", g.chance}, Field{"slot", g.slot}, Field{"km", g.km},
                      Field{"fuel", g.fuel}, Field{"dirt", g.dirt});
}

// The entries only refer to the members and don't call Fields on them, so the table of an inner
// group needn't stand above this one. Whoever walks the profile calls Fields again on a member
// whose type has a table.
inline auto Fields(MarketValues& g)
{
    return std::tuple(Field{"tierOdds", g.tierOdds}, Field{"sealedOdds", g.sealedOdds},
                      Field{"sealedCar", g.sealedCar}, Field{"sealedBandEdges", g.sealedBandEdges},
                      Field{"carsPerDay", g.carsPerDay}, Field{"days", g.days}, Field{"hours", g.hours},
                      Field{"spawn", g.spawn}, Field{"starter", g.starter});
}

inline auto Fields(BuyValues& g)
{
    return std::tuple(Field{"sliderMinOfAsk", g.sliderMinOfAsk},
                      Field{"freeOfferMinChance", g.freeOfferMinChance},
                      Field{"makeOfferGemsPerD", g.makeOfferGemsPerD},
                      Field{"guaranteedGemsPerD", g.guaranteedGemsPerD}, Field{"maxRefusals", g.maxRefusals},
                      Field{"adDiscount", g.adDiscount}, Field{"locationChanceMult", g.locationChanceMult});
}

// The name maxRefusals stands in the table of BuyValues too, as a separate member: a limit changed
// for one side doesn't move the other.
inline auto Fields(SellValues& g)
{
    return std::tuple(Field{"fairByTier", g.fairByTier}, Field{"acceptByTier", g.acceptByTier},
                      Field{"firstOfferFactor", g.firstOfferFactor}, Field{"maxMarkup", g.maxMarkup},
                      Field{"refusePenalty", g.refusePenalty}, Field{"exponent", g.exponent},
                      Field{"capOfListing", g.capOfListing}, Field{"aboveMaxSlope", g.aboveMaxSlope},
                      Field{"maxRefusals", g.maxRefusals}, Field{"noClientAboveValue", g.noClientAboveValue});
}

inline auto Fields(ClientValues& g)
{
    return std::tuple(
        Field{"spawnSec", g.spawnSec}, Field{"earlyDays", g.earlyDays}, Field{"fastDay", g.fastDay},
        Field{"greatPriceFactor", g.greatPriceFactor}, Field{"badPriceFactor", g.badPriceFactor},
        Field{"goodPriceMaxOfValue", g.goodPriceMaxOfValue},
        Field{"premiumSellerFactor", g.premiumSellerFactor}, Field{"earlySpawnSec", g.earlySpawnSec},
        Field{"leaveSec", g.leaveSec}, Field{"firstSaleSec", g.firstSaleSec}, Field{"lastHour", g.lastHour},
        Field{"instantGems", g.instantGems}, Field{"friendlySales", g.friendlySales},
        Field{"friendlyMargin", g.friendlyMargin});
}

// PartsV2::Rate picks from these by part: bumper serves the front and the rear one, door all four
// doors. A change to door so changes the rate of four of the eight parts, a change to hood that of
// one.
inline auto Fields(PartRates& g)
{
    return std::tuple(Field{"hood", g.hood}, Field{"trunk", g.trunk}, Field{"bumper", g.bumper},
                      Field{"door", g.door});
}

inline auto Fields(PartRateValues& g)
{
    return std::tuple(Field{"rate", g.rate}, Field{"secPerPart", g.secPerPart});
}

inline auto Fields(RepaintValues& g)
{
    return std::tuple(Field{"rate", g.rate}, Field{"sec", g.sec}, Field{"cleanupMult", g.cleanupMult},
                      Field{"cleanupDirtMin", g.cleanupDirtMin}, Field{"valueBonus", g.valueBonus});
}

inline auto Fields(WashValues& g)
{
    return std::tuple(Field{"base", g.base}, Field{"rate", g.rate}, Field{"sec", g.sec},
                      Field{"dirtMin", g.dirtMin});
}

inline auto Fields(RustValues& g)
{
    return std::tuple(Field{"rate", g.rate}, Field{"sec", g.sec});
}

// A std::tuple around a single Field is still a tuple, with one entry, so a caller needs no
// special case for a group this small.
inline auto Fields(SpeedUpValues& g)
{
    return std::tuple(Field{"gems", g.gems});
}

inline auto Fields(PriceValues& g)
{
    return std::tuple(Field{"round", g.round}, Field{"gemRound", g.gemRound});
}

inline auto Fields(TowValues& g)
{
    return std::tuple(Field{"base", g.base}, Field{"rate", g.rate}, Field{"gems", g.gems});
}

inline auto Fields(WreckValues& g)
{
    return std::tuple(Field{"towGems", g.towGems}, Field{"towSelfCost", g.towSelfCost},
                      Field{"askMin", g.askMin}, Field{"askMax", g.askMax}, Field{"scrapRate", g.scrapRate},
                      Field{"estimatedRepairs", g.estimatedRepairs}, Field{"fuel", g.fuel},
                      Field{"km", g.km});
}

inline auto Fields(TravelValues& g)
{
    return std::tuple(Field{"busCost", g.busCost}, Field{"taxiGems", g.taxiGems});
}

inline auto Fields(FuelValues& g)
{
    return std::tuple(Field{"fullTankCost", g.fullTankCost});
}

inline auto Fields(BillValues& g)
{
    return std::tuple(Field{"perCar", g.perCar}, Field{"salesTax", g.salesTax},
                      Field{"officeRent", g.officeRent}, Field{"adDiscount", g.adDiscount},
                      Field{"graceDays", g.graceDays}, Field{"reliefDays", g.reliefDays});
}

// The name ticketCost is also the beginning of ticketCostFromLevel. Names have to be compared
// whole, since a search by prefix could hit the wrong one.
inline auto Fields(AuctionValues& g)
{
    return std::tuple(Field{"startRate", g.startRate}, Field{"firstTicketCost", g.firstTicketCost},
                      Field{"ticketCost", g.ticketCost}, Field{"ticketGems", g.ticketGems},
                      Field{"hallOdds", g.hallOdds}, Field{"aiBids", g.aiBids}, Field{"bidStep", g.bidStep},
                      Field{"ticketCostFromLevel", g.ticketCostFromLevel});
}

// The names repair, auction, fuel and wash stand in the table of the whole profile too. Here they
// mean members of this group, and only the group that is searched tells the two apart.
inline auto Fields(XpValues& g)
{
    return std::tuple(Field{"buy", g.buy}, Field{"sell", g.sell}, Field{"repair", g.repair},
                      Field{"paint", g.paint}, Field{"auction", g.auction}, Field{"fuel", g.fuel},
                      Field{"wash", g.wash}, Field{"race", g.race}, Field{"upgrade", g.upgrade},
                      Field{"levelCurve", g.levelCurve}, Field{"levelUpCoins", g.levelUpCoins},
                      Field{"levelsPerSkillPoint", g.levelsPerSkillPoint});
}

inline auto Fields(SellerWorkerValues& g)
{
    return std::tuple(Field{"gemsPerDay", g.gemsPerDay}, Field{"delayMin", g.delayMin},
                      Field{"margins", g.margins}, Field{"marginOdds", g.marginOdds},
                      Field{"premiumMargins", g.premiumMargins});
}

inline auto Fields(WasherWorkerValues& g)
{
    return std::tuple(Field{"gemsPerDay", g.gemsPerDay}, Field{"dirtMin", g.dirtMin},
                      Field{"taskMin", g.taskMin});
}

inline auto Fields(DriverWorkerValues& g)
{
    return std::tuple(Field{"gemsPerDay", g.gemsPerDay}, Field{"cooldownH", g.cooldownH},
                      Field{"premiumCooldownH", g.premiumCooldownH});
}

inline auto Fields(WorkerValues& g)
{
    return std::tuple(Field{"dayHours", g.dayHours}, Field{"seller", g.seller}, Field{"washer", g.washer},
                      Field{"driver", g.driver});
}

// Describes one level, not a list of them. A call binds to the one element passed in, so writing
// through its entries leaves the other levels as they are.
inline auto Fields(OfficeLevel& g)
{
    return std::tuple(Field{"cost", g.cost}, Field{"offerBonus", g.offerBonus},
                      Field{"billboardCap", g.billboardCap}, Field{"repairVouchers", g.repairVouchers});
}

inline auto Fields(OfficeValues& g)
{
    return std::tuple(Field{"levels", g.levels});
}

inline auto Fields(HomeLevel& g)
{
    return std::tuple(Field{"cost", g.cost}, Field{"fuelDiscount", g.fuelDiscount},
                      Field{"washVouchers", g.washVouchers}, Field{"paintVouchers", g.paintVouchers});
}

inline auto Fields(HomeValues& g)
{
    return std::tuple(Field{"levels", g.levels});
}

inline auto Fields(ExpandValues& g)
{
    return std::tuple(Field{"workshopGems", g.workshopGems}, Field{"paintShopGems", g.paintShopGems});
}

inline auto Fields(BillboardValues& g)
{
    return std::tuple(Field{"dailyByOffice", g.dailyByOffice}, Field{"raceSpot", g.raceSpot},
                      Field{"hillScrapyardSpot", g.hillScrapyardSpot});
}

inline auto Fields(VoucherValues& g)
{
    return std::tuple(Field{"repair", g.repair}, Field{"paint", g.paint}, Field{"wash", g.wash},
                      Field{"touchUp", g.touchUp}, Field{"rust", g.rust});
}

inline auto Fields(DailyValues& g)
{
    return std::tuple(Field{"rewards", g.rewards});
}

// levelMin and levelMax are entries of their own. The table holds no rule between them, so whoever
// changes one has to weigh it against the other.
inline auto Fields(RequestTier& g)
{
    return std::tuple(Field{"tier", g.tier}, Field{"levelMin", g.levelMin}, Field{"levelMax", g.levelMax},
                      Field{"hours", g.hours}, Field{"maxKm", g.maxKm});
}

inline auto Fields(SpecialRequests& g)
{
    return std::tuple(Field{"tiers", g.tiers}, Field{"bonusByTier", g.bonusByTier},
                      Field{"gapDays", g.gapDays}, Field{"extendHours", g.extendHours});
}

inline auto Fields(OrderValues& g)
{
    return std::tuple(Field{"requests", g.requests});
}

inline auto Fields(UnlockLevels& g)
{
    return std::tuple(Field{"repair", g.repair}, Field{"scrapyard", g.scrapyard},
                      Field{"billboards", g.billboards}, Field{"orders", g.orders},
                      Field{"auction", g.auction}, Field{"workers", g.workers}, Field{"events", g.events},
                      Field{"race", g.race}, Field{"highlands", g.highlands},
                      Field{"gasStation2", g.gasStation2}, Field{"tuning", g.tuning},
                      Field{"careCenter", g.careCenter}, Field{"hillScrapyard", g.hillScrapyard});
}

// The names damage, paint, fuel, dirt and km are also those of SpawnState. The members are
// separate, so a change here leaves the ones there as they are.
inline auto Fields(LaptopValues& g)
{
    return std::tuple(Field{"cars", g.cars}, Field{"damage", g.damage}, Field{"paint", g.paint},
                      Field{"fuel", g.fuel}, Field{"dirt", g.dirt}, Field{"km", g.km},
                      Field{"asIsMargin", g.asIsMargin}, Field{"adDiscount", g.adDiscount},
                      Field{"cheapMinOfMoney", g.cheapMinOfMoney},
                      Field{"cheapMaxOfMoney", g.cheapMaxOfMoney}, Field{"fairMaxOfMoney", g.fairMaxOfMoney},
                      Field{"dreamOfMoney", g.dreamOfMoney});
}

// The root of the names: ApplyOverrides hands SetPath the whole profile, so the search for a key
// starts in this table. Without its entry here a group is out of reach by name, however complete
// its own table is.
inline auto Fields(EconomyProfileV2& g)
{
    return std::tuple(
        Field{"start", g.start}, Field{"time", g.time}, Field{"value", g.value}, Field{"ask", g.ask},
        Field{"wear", g.wear}, Field{"market", g.market}, Field{"buy", g.buy}, Field{"sell", g.sell},
        Field{"client", g.client}, Field{"repair", g.repair}, Field{"touchUp", g.touchUp},
        Field{"repaint", g.repaint}, Field{"wash", g.wash}, Field{"rust", g.rust},
        Field{"speedUp", g.speedUp}, Field{"price", g.price}, Field{"tow", g.tow}, Field{"wreck", g.wreck},
        Field{"travel", g.travel}, Field{"fuel", g.fuel}, Field{"bills", g.bills},
        Field{"auction", g.auction}, Field{"xp", g.xp}, Field{"worker", g.worker}, Field{"office", g.office},
        Field{"home", g.home}, Field{"expand", g.expand}, Field{"billboards", g.billboards},
        Field{"vouchers", g.vouchers}, Field{"daily", g.daily}, Field{"orders", g.orders},
        Field{"unlocks", g.unlocks}, Field{"laptop", g.laptop});
}

// True for a type that has a table, so a walk through the profile can tell a group, to be entered,
// from a plain value, to be read or set. For a double no overload fits, and the result is false
// rather than a compile error. A const group fails the test too, since the overloads take a
// non-const reference.
template <typename T>
concept IsProfileClass = requires(T& group)
{
    Fields(group);
};

}
