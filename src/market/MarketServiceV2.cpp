#include "market/MarketServiceV2.h"

#include "base/NumberText.h"
#include "economy/EconomyProfileV2.h"
#include "economy/MarketV2.h"
#include "economy/SealedCarV2.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/prefs/Stored.h"
#include "market/MarketSiteV2.h"
#include "meta/TutorialV2.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/QorPlayerPref.h"
#include "state/AdvancedGameManager.h"
#include "state/EconomyService.h"
#include "state/Progress.h"
#include "town/TriggerCarSpawn.h"
#include "trading/ChatControl.h"
#include "trading/SellerCarSpawn.h"
#include "world/DayNightManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <ranges>

using Economy::MarketCarV2;
using Economy::MarketLocation;

static constexpr double TutorialMaxFuel = 0.5; // the part that a car's tank may lack
static constexpr std::string_view Bought = "b", SellerLeft = "l";
static constexpr Stored<int32_t> StarterDay{"v2m_starter_day", -1}; // the last with a newcomer's first car
static constexpr char Locked = 'p', LockedAtDiscount = 'd';         // the price follows

namespace {

// Everything that a day's plan depends on and that can change while the game runs.
struct PlanKey {
    MarketLocation loc;
    int32_t day, spots, starterSpot;
    bool forceStarter;
    auto operator<=>(const PlanKey&) const = default;
};

std::map<PlanKey, Economy::MarketV2::Plan> plans;
std::map<MarketLocation, std::vector<double>> spotDistances;
std::map<MarketLocation, int32_t> tentSpots;

}

static const Economy::EconomyProfileV2& P()
{
    return EconomyService::Profile();
}

static std::string KeyOf(std::string_view prefix, MarketLocation loc)
{
    return fmt::format("{}{}", prefix, Economy::MarketV2::MarketKey(loc));
}

static std::vector<std::string> Fields(const std::string& text)
{
    std::vector<std::string> fields;
    for (const auto field : std::views::split(text, '|'))
        fields.emplace_back(field.begin(), field.end());
    return fields;
}

// --- the calendar ------------------------------------------------------------------------------------------

int32_t MarketServiceV2::Day()
{
    const DayNightManager* clock = DayNightManager::Instance.Get();
    return clock ? clock->day : Progress::Day.Get();
}

double MarketServiceV2::Hour()
{
    const DayNightManager* clock = DayNightManager::Instance.Get();
    return clock ? clock->time / 3600.0 : 12;
}

double MarketServiceV2::GameMinuteNow()
{
    return Day() * 1440.0 + Hour() * 60;
}

bool MarketServiceV2::TutorialDays()
{
    return EconomyService::IsV2() && Day() < P().time.tutorialDays;
}

static int32_t PlayerLevel()
{
    return Progress::Level();
}

int32_t MarketServiceV2::UnlockLevel(MarketLocation loc)
{
    return loc == MarketLocation::Highlands ? P().unlocks.highlands : 0;
}

bool MarketServiceV2::Unlocked(MarketLocation loc)
{
    return PlayerLevel() >= UnlockLevel(loc);
}

bool MarketServiceV2::IsOpenNow(MarketLocation loc)
{
    return Unlocked(loc) && Economy::MarketV2::IsOpen(P(), loc, Day(), Hour());
}

// --- the day's cars ----------------------------------------------------------------------------------------

static const Economy::MarketV2::Plan& PlanFor(const PlanKey& key)
{
    const auto known = plans.find(key);
    if (known != plans.end())
        return known->second;
    const std::string saveId = EconomyService::SaveId();
    const auto tent = tentSpots.find(key.loc);
    const Economy::MarketV2::PlanRequest request{
        .loc = key.loc,
        .saveId = saveId,
        .dayIndex = key.day,
        .spots = key.spots,
        .starterSpot = key.starterSpot,
        .forceStarter = key.forceStarter,
        .budget = MarketServiceV2::Budget(key.loc, key.day),
        .reservedSpot = tent != tentSpots.end() && tent->second < key.spots ? tent->second : -1,
        .spotDistance = spotDistances[key.loc]};
    return plans[key] = Economy::MarketV2::DayPlan(P(), EconomyService::Catalog(), request);
}

// Until night, also when he has got his first car meanwhile: otherwise others took the places of those whose
// prices he has agreed on.
static bool HasStarterToday()
{
    if (TutorialV2::ForcesStarter() && StarterDay.Get() != MarketServiceV2::Day())
        StarterDay.Set(MarketServiceV2::Day());
    return StarterDay.Get() == MarketServiceV2::Day();
}

static std::string MarkOf(MarketLocation loc, int32_t spot)
{
    const MarketServiceV2::SpotMarks marks = MarketServiceV2::Marks(loc);
    const auto found = std::ranges::find(marks, spot, &MarketServiceV2::SpotMarks::value_type::first);
    return found != marks.end() ? found->second : std::string();
}

static bool HasPrice(std::string_view mark)
{
    return mark.starts_with(Locked) || mark.starts_with(LockedAtDiscount);
}

std::optional<MarketCarV2> MarketServiceV2::CarAt(MarketLocation loc, int32_t spot, int32_t spots,
                                                  int32_t starterSpot)
{
    const Economy::MarketV2::Plan& plan = PlanFor({loc, Day(), spots, starterSpot, HasStarterToday()});
    if (spot < 0 || size_t(spot) >= plan.size() || !plan[size_t(spot)] || IsTentSpot(loc, spot))
        return std::nullopt;
    const std::string mark = MarkOf(loc, spot);
    if (mark == Bought || mark == SellerLeft)
        return std::nullopt;
    MarketCarV2 car = *plan[size_t(spot)];
    if (TutorialV2::Active() && !car.isWreck)
        car.state.fuel = std::min(car.state.fuel, TutorialMaxFuel);
    if (HasPrice(mark))
        car.ask = TextToInt32(std::string_view(mark).substr(1)).value_or(car.ask);
    return car;
}

void MarketServiceV2::SetSpotDistances(MarketLocation loc, std::vector<double> distances)
{
    spotDistances[loc] = std::move(distances);
    plans.clear();
}

void MarketServiceV2::SetTentSpot(MarketLocation loc, int32_t spot)
{
    tentSpots[loc] = spot;
    plans.clear();
}

int32_t MarketServiceV2::Budget(MarketLocation loc, int32_t day)
{
    const std::string key = KeyOf("v2m_budget_", loc);
    const std::vector<std::string> stored = Fields(Prefs::GetText(key));
    if (stored.size() == 2 && stored[0] == std::to_string(day))
        if (const std::optional<int32_t> budget = TextToInt32(stored[1]))
            return *budget;
    const auto* wallet = Hearthforge::AdvancedGameManager::Instance.Get();
    const int32_t money = wallet ? wallet->playerValues.Money : QorPlayerPref::Money.Get();
    Prefs::SetText(key, fmt::format("{}|{}", day, money));
    Prefs::Save();
    return money;
}

// --- marks -------------------------------------------------------------------------------------------------

MarketServiceV2::SpotMarks MarketServiceV2::Marks(MarketLocation loc)
{
    SpotMarks marks;
    const std::vector<std::string> fields = Fields(Prefs::GetText(KeyOf("v2m_", loc)));
    if (fields.empty() || fields[0] != std::to_string(Day()))
        return marks;
    for (const std::string& field : std::views::drop(fields, 1)) {
        const size_t colon = field.find(':');
        const std::optional<int32_t> spot =
            colon == field.npos ? std::nullopt : TextToInt32(std::string_view(field).substr(0, colon));
        if (!spot)
            continue;
        const auto known = std::ranges::find(marks, *spot, &SpotMarks::value_type::first);
        if (known != marks.end())
            known->second = field.substr(colon + 1);
        else
            marks.emplace_back(*spot, field.substr(colon + 1));
    }
    return marks;
}

void MarketServiceV2::SetMark(MarketLocation loc, int32_t spot, std::string_view mark)
{
    SpotMarks marks = Marks(loc);
    const auto known = std::ranges::find(marks, spot, &SpotMarks::value_type::first);
    if (known != marks.end())
        known->second = mark;
    else
        marks.emplace_back(spot, mark);
    std::string text = std::to_string(Day());
    for (const auto& [number, made] : marks)
        text += fmt::format("|{}:{}", number, made);
    Prefs::SetText(KeyOf("v2m_", loc), text);
    Prefs::Save();
}

void MarketServiceV2::MarkBought(MarketLocation loc, int32_t spot)
{
    SetMark(loc, spot, Bought);
}

void MarketServiceV2::MarkSellerLeft(MarketLocation loc, int32_t spot)
{
    SetMark(loc, spot, SellerLeft);
    const std::string model = Telemetry::ModelIdV2(ChatControl::V2CarId);
    Telemetry::EconV2Action(
        "seller_left",
        {.carId = ChatControl::V2CarId, .modelId = model, .detail = Economy::MarketV2::MarketKey(loc)});
}

void MarketServiceV2::LockPrice(MarketLocation loc, int32_t spot, int32_t price, bool discounted)
{
    SetMark(loc, spot, fmt::format("{}{}", discounted ? LockedAtDiscount : Locked, price));
}

bool MarketServiceV2::IsBought(MarketLocation loc, int32_t spot)
{
    return MarkOf(loc, spot) == Bought;
}

bool MarketServiceV2::IsPriceLocked(MarketLocation loc, int32_t spot)
{
    return HasPrice(MarkOf(loc, spot));
}

bool MarketServiceV2::IsDiscounted(MarketLocation loc, int32_t spot)
{
    return MarkOf(loc, spot).starts_with(LockedAtDiscount);
}

// --- the sealed car ----------------------------------------------------------------------------------------

bool MarketServiceV2::SealedCarLevel()
{
    const Economy::SealedTent& tent = P().market.sealedCar;
    return Day() >= tent.fromDay && PlayerLevel() >= tent.minLevel;
}

bool MarketServiceV2::TentThisVisit(MarketLocation loc)
{
    return SealedCarLevel() && Economy::SealedCarV2::TentDay(P(), loc, Day());
}

bool MarketServiceV2::SealedTentNow(MarketLocation loc)
{
    return EconomyService::IsV2() && tentSpots.contains(loc) && TentThisVisit(loc);
}

bool MarketServiceV2::IsTentSpot(MarketLocation loc, int32_t spot)
{
    const auto tent = tentSpots.find(loc);
    return tent != tentSpots.end() && tent->second == spot && SealedTentNow(loc);
}

std::string MarketServiceV2::SealedFirstKey(MarketLocation loc)
{
    return KeyOf("v2_sealedcar_first_", loc);
}

bool MarketServiceV2::SealedFirstOpened(MarketLocation loc)
{
    return Prefs::GetInt(SealedFirstKey(loc)) == 1;
}

void MarketServiceV2::MarkSealedFirstOpened(MarketLocation loc)
{
    Prefs::SetInt(SealedFirstKey(loc), 1);
    Prefs::Save();
}

// --- seller groups -----------------------------------------------------------------------------------------

MarketLocation MarketServiceV2::LocationOf(const TriggerCarSpawn& group)
{
    if (const MarketSiteV2* site = MarketSiteV2::Of(group.Object()))
        return site->Location;
    if (std::ranges::any_of(group.characters,
                            [](const Ref<SellerCarSpawn>& seller) { return seller && seller->isJunkYard; }))
        return MarketLocation::Scrapyard;
    for (const SceneObject* at = &group.Object(); at; at = at->Parent())
        if (at->Name().find("CarMarket") != std::string::npos)
            return MarketLocation::Main;
    return MarketLocation::Town;
}
