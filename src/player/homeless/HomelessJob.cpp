#include "player/homeless/HomelessJob.h"

#include "base/Rounding.h"
#include "engine/prefs/AllOrNothing.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/QorPlayerPref.h"
#include "state/AdvancedGameManager.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/Progress.h"
#include "state/Till.h"
#include "world/DayNightManager.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <limits>

using namespace Hearthforge;

// The first number, 0 to below 1, of a subtractive generator: gifts of a day have to stay what they are.
static double FirstOfSeed(int32_t seed)
{
    constexpr int32_t M = std::numeric_limits<int32_t>::max();
    const auto minus = [](int32_t one, int32_t other) {
        const auto difference = int32_t(uint32_t(one) - uint32_t(other));
        return difference < 0 ? difference + M : difference;
    };
    std::array<int32_t, 56> table{};
    int32_t next = 1;
    int32_t last = 161803398 - (seed == std::numeric_limits<int32_t>::min() ? M : std::abs(seed));
    table[55] = last;
    for (size_t i = 1; i < 55; ++i) {
        const size_t place = 21 * i % 55;
        table[place] = next;
        next = minus(last, next);
        last = table[place];
    }
    for (int round = 0; round < 4; ++round)
        for (size_t i = 1; i < 56; ++i)
            table[i] = minus(table[i], table[1 + (i + 30) % 55]);
    const int32_t drawn = minus(table[1], table[22]);
    return (drawn == M ? M - 1 : drawn) * (1.0 / M);
}

int32_t HomelessJob::Day()
{
    return DayNightManager::Instance ? DayNightManager::Instance->day : Progress::Day.Get();
}

bool HomelessJob::Present()
{
    return !EconomyService::IsV2() && Day() >= GlobalFunctions::HomelessFirstDay;
}

bool HomelessJob::Hired()
{
    return Prefs::GetInt(HiredKey) == 1;
}

bool HomelessJob::GaveToday()
{
    return Prefs::GetInt(GiftDayKey, -1) == Day();
}

int32_t HomelessJob::SalaryOwed()
{
    return Prefs::GetInt(SalaryOwedKey);
}

int32_t HomelessJob::PiecesSinceReport()
{
    return Prefs::GetInt(PiecesKey);
}

int32_t HomelessJob::SalaryPercent()
{
    return int32_t(RoundHalfToEvenSingle(GlobalFunctions::HomelessSalaryShare * 100));
}

int32_t HomelessJob::GiftAmount()
{
    constexpr int32_t step = 10;
    constexpr int32_t steps =
        std::max(0, (GlobalFunctions::HomelessGiftMax - GlobalFunctions::HomelessGiftMin) / step);
    const auto seed = int32_t(uint32_t(Day()) * 7919u + 17u);
    return GlobalFunctions::HomelessGiftMin + step * int32_t(FirstOfSeed(seed) * (steps + 1));
}

bool HomelessJob::Give(int32_t amount)
{
    return Till::Sell(Coins(amount), {"charity", "homeless"}, [amount] {
        Prefs::SetInt(GiftDayKey, Day());
        Telemetry::HomelessAction("gift", amount, Day());
    });
}

static void SetHired(bool hired)
{
    Prefs::SetInt(HomelessJob::HiredKey, hired);
    Prefs::Save();
    Telemetry::HomelessAction(hired ? "hire" : "fire", 0, HomelessJob::Day());
}

void HomelessJob::Hire()
{
    SetHired(true);
}

void HomelessJob::Fire()
{
    SetHired(false);
}

bool HomelessJob::TakeLitterRefill()
{
    if (Prefs::GetInt(LitterDayKey, -1) == Day())
        return false;
    Prefs::SetInt(LitterDayKey, Day());
    Prefs::Save();
    return true;
}

void HomelessJob::OnPieceThrownAway(int32_t coins)
{
    const float share = GlobalFunctions::HomelessSalaryShare * float(coins);
    Prefs::SetInt(SalaryOwedKey, SalaryOwed() + int32_t(RoundHalfToEvenSingle(share)));
    Prefs::SetInt(PiecesKey, PiecesSinceReport() + 1);
    Prefs::Save();
}

// What the player can't pay stays owed until the next night.
HomelessJob::Night HomelessJob::PaySalary()
{
    const int32_t owed = SalaryOwed();
    const Night night{owed < 0 ? 0 : std::min(std::max(QorPlayerPref::Money.Get(), 0), owed),
                      PiecesSinceReport()};
    AllOrNothing payment;
    if (night.salary > 0)
        AdvancedGameManager::Spend(night.salary, {"salary", "homeless"});
    Prefs::SetInt(SalaryOwedKey, owed - night.salary);
    Prefs::SetInt(PiecesKey, 0);
    payment.Keep();
    Prefs::Save();
    return night;
}
