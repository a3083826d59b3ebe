#include "meta/EventsV2.h"

#include "base/NumberText.h"
#include "economy/CarCatalogV2.h"
#include "economy/EconomyProfileV2.h"
#include "economy/MarketCarV2.h"
#include "economy/SeededRandom.h"
#include "engine/core/Clock.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "hud/GameCanvas.h"
#include "meta/Deeds.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/Analytics/TelemetryState.h"
#include "state/EconomyService.h"
#include "state/NamesV2.h"
#include "state/Progress.h"
#include "state/VouchersV2.h"
#include "store/GiftCar.h"
#include "ui/Utils.h"

#include <fmt/format.h>

#include <algorithm>

using Economy::CarModelDefV2;
using Economy::SeededRandom;

namespace {

constexpr std::string_view Prefix = "v2event_";
constexpr int64_t Day = 24 * 3600 * Clock::TicksPerSecond, Week = 7 * Day;
constexpr int64_t FirstMonday = 739'620 * Day; // 5 January 2026

struct PointSource {
    std::string_view deed;
    int32_t points; // each
    int32_t cap;    // so many a week
};
constexpr PointSource Sources[] = {
    {Deeds::CarSold, 75, 40},           {CountersV2::Paints, 200, 20},      {CountersV2::TouchUps, 200, 20},
    {CountersV2::Repairs, 225, 18},     {CountersV2::RustRemoved, 500, 5},  {CountersV2::Washes, 50, 20},
    {CountersV2::VouchersUsed, 25, 35}, {CountersV2::ProfitSales, 250, 10}, {CountersV2::Requests, 500, 5},
};
constexpr int32_t ModelPoints = 1250, ModelCap = 3;
constexpr size_t Models = 3; // of the week

using EventsV2::Reward;
constexpr EventsV2::Step Steps[] = {
    {1500, Reward::Coins, 3200},   {3500, Reward::PaintVouchers, 3},   {6000, Reward::RepairVouchers, 3},
    {8500, Reward::Coins, 9600},   {11500, Reward::Gems, 80},          {14500, Reward::PaintVouchers, 3},
    {17500, Reward::Coins, 16000}, {21000, Reward::RepairVouchers, 5}, {25000, Reward::Coins, 24000},
    {30000, Reward::Car, 0},
};

bool IsDealerDays(int32_t event)
{
    return event % 2 == 1;
}

const char* Theme() // for the reports
{
    return IsDealerDays(EventsV2::EventNo()) ? "dealer_days" : "fixer_upper";
}

const CarModelDefV2* FinalCar(int32_t event)
{
    return Economy::CarCatalogV2::FindById(EconomyService::Catalog(),
                                           IsDealerDays(event) ? "aldren_celestine" : "brennwald_kiesel");
}

std::string KeyOf(int32_t event, std::string_view what)
{
    return fmt::format("{}{}_{}", Prefix, event, what);
}

// The same for all players.
std::vector<const CarModelDefV2*> FeaturedModels()
{
    constexpr int32_t Dearest = 800'000;
    std::vector<const CarModelDefV2*> candidates;
    for (const CarModelDefV2& model : EconomyService::Catalog())
        if (model.Usable() && model.max <= Dearest && model.tier <= Economy::TierV2::E)
            candidates.push_back(&model);
    SeededRandom random(Economy::MarketV2::Seed("events", EventsV2::EventNo(), "models"));
    std::vector<const CarModelDefV2*> picked;
    while (picked.size() < Models && !candidates.empty()) {
        const auto next = candidates.begin() + random.Range(0, int32_t(candidates.size()) - 1);
        picked.push_back(*next);
        candidates.erase(next);
    }
    return picked;
}

// What was done this week. It is counted from the first time that somebody asks in it.
int32_t Since(std::string_view deed)
{
    const std::string base = KeyOf(EventsV2::EventNo(), fmt::format("base_{}", deed));
    const int32_t now = Deeds::Done(deed);
    if (!Prefs::Has(base))
        Prefs::SetInt(base, now);
    return int32_t(std::clamp<int64_t>(int64_t(now) - Prefs::GetInt(base), 0, INT32_MAX));
}

}

int32_t EventsV2::EventNo()
{
    const int64_t since = Clock::UtcTicks() - FirstMonday;
    return int32_t(since / Week - (since % Week < 0));
}

bool EventsV2::Active()
{
    return EconomyService::IsV2() && Progress::Level() >= EconomyService::Profile().unlocks.events;
}

int32_t EventsV2::Points()
{
    int32_t points = 0;
    for (const PointSource& source : Sources)
        points += std::min(Since(source.deed), source.cap) * source.points;
    for (const CarModelDefV2* model : FeaturedModels())
        points += std::min(Since(CountersV2::SoldModel(model->ourCarId)), ModelCap) * ModelPoints;
    return points;
}

void EventsV2::TrackProgress()
{
    if (!Active())
        return;
    const int32_t event = EventNo();
    if (TelemetryState::Once(KeyOf(event, "start")))
        Telemetry::EconV2Action("event_started", {.detail = Theme(), .n = event});
    const int32_t points = Points();
    for (int32_t number = 0; const Step& step : Steps) {
        if (points >= step.points && TelemetryState::Once(KeyOf(event, fmt::format("step_{}", number))))
            Telemetry::EconV2Action("event_step", {.amount = points, .detail = Theme(), .n = number + 1});
        ++number;
    }
}

// --- its tasks ---------------------------------------------------------------------------------------------

static std::string RewardText(const EventsV2::Step& step)
{
    switch (step.reward) {
    case Reward::Coins:
        return Texts::Fill(Texts::GetOrTerm("{0} coins"), Utils::FormatPrice(step.amount, false));
    case Reward::Gems:
        return Texts::Fill(Texts::GetOrTerm("{0} gems"), fmt::to_string(step.amount));
    case Reward::PaintVouchers:
        return fmt::format("{} {}", step.amount, Texts::Get("V2_PaintVouchers", "paint vouchers"));
    case Reward::RepairVouchers:
        return fmt::format("{} {}", step.amount, Texts::Get("V2_RepairVouchers", "repair vouchers"));
    case Reward::Car:
        break;
    }
    const CarModelDefV2* car = FinalCar(EventsV2::EventNo());
    return car && car->Usable() ? NamesV2::Car(car->ourCarId) : Texts::GetOrTerm("a car");
}

static std::string Head()
{
    std::string models;
    for (const CarModelDefV2* model : FeaturedModels())
        models += (models.empty() ? "" : ", ") + NamesV2::Car(model->ourCarId);
    const int64_t left = FirstMonday + (EventsV2::EventNo() + 1) * Week - Clock::UtcTicks();
    std::string head = Texts::Get("V2_EventHead", "{0} ({1}d left, models of the week: {2})");
    head = Texts::Fill(std::move(head), IsDealerDays(EventsV2::EventNo())
                                            ? Texts::Get("V2_EventDealerDays", "Dealer Days")
                                            : Texts::Get("V2_EventFixerUpper", "Fixer-Upper Week"));
    head = Texts::Fill(std::move(head), fmt::to_string((left + Day - 1) / Day), 1);
    return Texts::Fill(std::move(head), models, 2);
}

std::vector<TaskInfo> EventsV2::Rows()
{
    std::vector<TaskInfo> rows;
    if (!Active())
        return rows;
    const int32_t points = Points();
    const std::string head = Head();
    for (const Step& step : Steps) {
        const std::string key = KeyOf(EventNo(), fmt::to_string(rows.size()));
        Prefs::SetInt(key, std::min(points, step.points));
        const bool isPaidByRow = step.reward == Reward::Coins || step.reward == Reward::Gems;
        rows.push_back(
            {.TaskName = key,
             .TaskDescription = fmt::format("{}: {{0}} {} - {}", head, Texts::Get("V2_EventPoints", "points"),
                                            RewardText(step)),
             .Hint = Texts::Get("V2_EventHint",
                                "Earn points this week: sell, repair, paint, wash, treat rust, use "
                                "vouchers, sell at a profit and sell the models of the week."),
             .Target1 = step.points,
             .Target1Reward = isPaidByRow ? step.amount : 0,
             .Target2Reward = 0,
             .Target3Reward = 0});
    }
    return rows;
}

bool EventsV2::IsEventRow(std::string_view key)
{
    return key.starts_with(Prefix);
}

const EventsV2::Step* EventsV2::StepOf(std::string_view key)
{
    const std::optional<int32_t> number =
        IsEventRow(key) ? TextToInt32(key.substr(key.rfind('_') + 1)) : std::nullopt;
    return number && *number >= 0 && size_t(*number) < std::size(Steps) ? &Steps[*number] : nullptr;
}

static int32_t EventOf(std::string_view key) // a row may outlive its week
{
    const std::string_view rest = key.substr(Prefix.size());
    return TextToInt32(rest.substr(0, rest.find('_'))).value_or(EventsV2::EventNo());
}

std::string EventsV2::RewardKind(std::string_view key)
{
    static constexpr const char* Names[] = {"coins", "gems", "paintvouchers", "repairvouchers", "car"};
    const Step* step = StepOf(key);
    return step ? Names[size_t(step->reward)] : "unknown";
}

static bool GiveCar(int32_t event)
{
    const CarModelDefV2* model = FinalCar(event);
    if (!model || !model->Usable())
        return false;
    SeededRandom random(Economy::MarketV2::Seed(EconomyService::SaveId(), event, "event_car"));
    GiftCar::GiveV2(Economy::MarketV2::SpawnNormal(EconomyService::Profile(), *model, random), "event");
    Hearthforge::GameCanvas::Instance->Show_Warning_Not("You Received a brand new Car!", true);
    return true;
}

bool EventsV2::ClaimSpecial(std::string_view key)
{
    const Step* step = StepOf(key);
    if (!step)
        return false;
    const EconReason reason{"mission", std::string(key)};
    switch (step->reward) {
    case Reward::Car:
        return GiveCar(EventOf(key));
    case Reward::PaintVouchers:
        VouchersV2::Add(VouchersV2::Kind::Paint, step->amount, reason);
        return true;
    case Reward::RepairVouchers:
        VouchersV2::Add(VouchersV2::Kind::Repair, step->amount, reason);
        return true;
    case Reward::Coins:
    case Reward::Gems:
        break; // paid by its row
    }
    return false;
}
