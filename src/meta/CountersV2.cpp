#include "meta/CountersV2.h"

#include "base/Rounding.h"
#include "engine/prefs/Prefs.h"
#include "meta/EventsV2.h"
#include "state/EconomyService.h"

static constexpr int64_t GoodProfit = 1600; // coins

void CountersV2::Add(std::string_view key, int32_t n)
{
    if (n <= 0 || !EconomyService::IsV2())
        return;
    Prefs::SetInt(key, SaturateToInt32(double(Get(key)) + n));
    EventsV2::TrackProgress();
}

int32_t CountersV2::Get(std::string_view key)
{
    return Prefs::GetInt(key);
}

std::string CountersV2::SoldModel(int32_t carId)
{
    return "v2c_sold_" + std::to_string(carId);
}

void CountersV2::Sale(int32_t carId, int32_t price, int32_t buyPrice)
{
    Add(SoldModel(carId), 1);
    if (int64_t(price) - buyPrice >= GoodProfit)
        Add(ProfitSales, 1);
}
