// The second economy's side of a car's condition.
//
// It is saved as ten fields: damage, paint wear, missing fuel, dirt, bonus, the game minute, wreck or not,
// the model's maximum price, and the parts of body and coat. Older saves lack the last two.
#include "base/NumberText.h"
#include "base/Rounding.h"
#include "economy/CarValueV2.h"
#include "economy/EconomyProfileV2.h"
#include "economy/MarketCarV2.h"
#include "economy/SeededRandom.h"
#include "economy/ServicesV2.h"
#include "engine/prefs/AllOrNothing.h"
#include "market/MarketServiceV2.h"
#include "meta/Deeds.h"
#include "meta/TutorialV2.h"
#include "meta/XpV2.h"
#include "state/AdvancedGameManager.h"
#include "state/EconomyService.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/OwnedCar.h"

#include <fmt/format.h>

#include <algorithm>
#include <ranges>

namespace CarValueV2 = Economy::CarValueV2;
using Economy::PartsV2;

static const Economy::EconomyProfileV2& P()
{
    return EconomyService::Profile();
}

static int32_t Rounded(double value)
{
    return SaturateToInt32(RoundHalfToEvenSingle(value));
}

// Gauges multiply in single precision.
static int32_t Gauge(double share, int32_t most)
{
    return std::clamp(Rounded(float(share) * float(most)), 0, most);
}

static std::vector<std::string> Split(std::string_view text, char at)
{
    std::vector<std::string> fields;
    for (const auto field : std::views::split(text, at))
        fields.emplace_back(field.begin(), field.end());
    return fields;
}

namespace Hearthforge {

void CarInfoRandomizer::ApplyV2Market(const Economy::MarketCarV2& car)
{
    hasV2State = true;
    v2State = car.state;
    v2Max = car.model->max;
    v2IsWreck = car.isWreck;
    v2DirtAtMinute = MarketServiceV2::GameMinuteNow();
    carMileage = car.km;
    carNormalPrice = carBuyPrice = car.ask;
    carRealPriceGold = V2Value();
    MirrorV2State();
    RefreshPaint();
}

int32_t CarInfoRandomizer::V2Value(const Economy::CarStateV2& state) const
{
    const int32_t value = Rounded(CarValueV2::Value(P(), v2Max, state));
    return TutorialV2::Active() ? std::max(value, P().value.tutorialMin) : value;
}

double CarInfoRandomizer::DirtNow(double storedDirt, double storedAtMinute) const
{
    // The first cars stay as clean as they were shown: nobody can buy them before the tutorial's night.
    if (TutorialV2::Active() && Owned().Has(CarKeys::SalePrice))
        return storedDirt;
    if (isUnderPaint) // he has paid for the wash before it, and the booth is shut
        return storedDirt;
    return CarValueV2::DirtNow(P(), storedDirt, storedAtMinute, MarketServiceV2::GameMinuteNow(), false);
}

void CarInfoRandomizer::RefreshV2Value()
{
    if (!hasV2State || !EconomyService::IsV2())
        return;
    if (isPurchased) // who buys it gets it as it was shown, and priced
        v2State.dirt = DirtNow(v2State.dirt, v2DirtAtMinute);
    v2DirtAtMinute = MarketServiceV2::GameMinuteNow();
    carRealPriceGold = V2Value();
    MirrorV2State();
}

bool CarInfoRandomizer::IsDirty() const
{
    return hasV2State && EconomyService::IsV2() ? Economy::ServicesV2::CanWash(P(), v2State.dirt) : dirty > 0;
}

void CarInfoRandomizer::MirrorV2State()
{
    const OwnedCar owned = Owned();
    const bool wasRepaired = owned.Has(CarKeys::RepairPaid);
    const bool wasCleaned = owned.Has(CarKeys::CleanPaid);
    const bool wasPainted = owned.Has(CarKeys::PaintAndRustPaid);

    damage = Gauge(v2State.Damage(), 10);
    dirty = Gauge(v2State.dirt, 10);
    paintAndRust = Gauge(v2State.Paint(), 10);
    carFuel = Gauge(1 - v2State.fuel, 100);
    rustEnable = v2IsWreck && !wasRepaired;
    fullydamagerepair = wasRepaired && v2State.Damage() == 0;
    fullycarclean = wasCleaned && v2State.dirt < P().wash.dirtMin;
    fullycarPaintAndRustFree = wasPainted && v2State.Paint() == 0;
    if (hasPaidForFuel && v2State.fuel > 0)
        refuellingComplete = false;
    if (v2State.Damage() > 0)
        v2RepairSecondsPaid = 0; // the next repair takes its own time
}

void CarInfoRandomizer::ApplyV2Job(const V2Change& change)
{
    if (!hasV2State || !EconomyService::IsV2())
        return;
    RefreshV2Value();
    ChangeWhole([&] {
        if (OwnedCar owned = Owned(); !owned.Has(CarKeys::ValueBeforeWork))
            owned.Set(CarKeys::ValueBeforeWork, carRealPriceGold);
        change(v2State);
        SaveV2State();
    });
}

void CarInfoRandomizer::ChangeWhole(const std::function<void()>& steps)
{
    const Economy::CarStateV2 before = v2State;
    const bool wasWreck = v2IsWreck;
    try {
        AllOrNothing change;
        steps();
        change.Keep();
    } catch (...) {
        v2State = before;
        v2IsWreck = wasWreck;
        RefreshV2Value();
        throw;
    }
}

void CarInfoRandomizer::BurnV2Fuel(double share)
{
    v2State.fuel = std::min(v2State.fuel + share, 1.0);
    MirrorV2State();
}

void CarInfoRandomizer::AddV2Drive(int32_t km, double minutes)
{
    RefreshV2Value(); // with the dirt that it would have gathered at rest
    const Economy::WearValues& wear = P().wear;
    const double more = (wear.dirtPerHourDriving - wear.dirtPerHourParked) / 60;
    v2State.dirt = std::min(v2State.dirt + minutes * more, 1.0);
    carMileage += km;
    AllOrNothing saving;
    Owned().Set(CarKeys::Mileage, carMileage);
    SaveV2State();
    saving.Keep();
}

std::string CarInfoRandomizer::V2StateText() const
{
    return fmt::format("{};{};{};{};{};{};{};{};{};{}", NumberToText(v2State.Damage()),
                       NumberToText(v2State.Paint()), NumberToText(v2State.fuel), NumberToText(v2State.dirt),
                       NumberToText(v2State.bonus), NumberToText(v2DirtAtMinute), v2IsWreck ? 1 : 0, v2Max,
                       v2State.body.Serialize(), v2State.coat.Serialize());
}

void CarInfoRandomizer::SaveV2State()
{
    if (!hasV2State)
        return;
    RefreshV2Value();
    Owned().Set(CarKeys::V2State, V2StateText());
}

bool CarInfoRandomizer::LoadV2State(const std::string& prefId)
{
    const std::vector<std::string> fields = Split(OwnedCar(prefId).Get(CarKeys::V2State), ';');
    if (fields.size() < 8)
        return false;
    double numbers[7];
    for (size_t i = 0; i < std::size(numbers); ++i) {
        const std::optional<double> number = TextToNumber(fields[i]);
        if (!number)
            return false;
        numbers[i] = *number;
    }
    const std::optional<int32_t> max = TextToInt32(fields[7]);
    if (!max)
        return false;

    v2State = {};
    v2State.fuel = numbers[2];
    v2State.bonus = numbers[4];
    if (fields.size() < 10 || !PartsV2::TryParse(fields[8], v2State.body) ||
        !PartsV2::TryParse(fields[9], v2State.coat)) {
        Economy::SeededRandom chance(Economy::MarketV2::Seed(EconomyService::SaveId(), 0, "parts_" + prefId));
        v2State.body = PartsV2::Spread(numbers[0], P().market.spawn.damageAllPartsAt, chance);
        v2State.coat = PartsV2::Spread(numbers[1], P().market.spawn.paintAllPartsAt, chance);
    }
    v2State.dirt = DirtNow(numbers[3], numbers[5]);
    v2DirtAtMinute = MarketServiceV2::GameMinuteNow();
    v2IsWreck = fields[6] == "1";
    v2Max = *max;
    hasV2State = true;
    carRealPriceGold = V2Value();
    MirrorV2State();
    return true;
}

static void Reward(int32_t xp, const auto& counters)
{
    XpV2::Grant(xp);
    for (const auto& counter : counters)
        if (!counter.empty())
            Deeds::Count(counter);
}

void CarInfoRandomizer::QueueV2JobReward(int32_t xp, std::initializer_list<std::string_view> counters)
{
    if (!Owned().Exists()) {
        Reward(xp, counters);
        return;
    }
    GrantV2JobReward(); // of the job before
    Owned().Set(CarKeys::V2JobReward, fmt::format("{}|{}", xp, fmt::join(counters, "|")));
}

void CarInfoRandomizer::GrantV2JobReward()
{
    OwnedCar owned = Owned();
    // Without a wallet, as in the menu, it waits: the experience would be lost.
    if (!owned.Has(CarKeys::V2JobReward) || !AdvancedGameManager::Instance)
        return;
    const std::vector<std::string> fields = Split(owned.Get(CarKeys::V2JobReward), '|');
    AllOrNothing reward;
    owned.Delete(CarKeys::V2JobReward);
    if (!fields.empty())
        Reward(TextToInt32(fields[0]).value_or(0), fields | std::views::drop(1));
    reward.Keep();
}

}
