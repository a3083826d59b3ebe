#include "state/PlayerStats.h"

#include "base/NumberText.h"
#include "engine/prefs/Prefs.h"
#include "meta/Deeds.h"
#include "state/Progress.h"
#include "state/cars/OwnedCars.h"

#include <algorithm>

static constexpr std::string_view Profit = "Stats_SalesProfit";
static constexpr std::string_view BestSale = "Stats_BestSale";
static constexpr std::string_view Spent = "Stats_CarsSpent";
static constexpr std::string_view Serviced = "Stats_CarServiced";

// The store's whole numbers are too small for a lifetime of sales.
static int64_t GetLong(std::string_view key)
{
    return TextToInt64(Prefs::GetText(key)).value_or(0);
}

static void SetLong(std::string_view key, int64_t value)
{
    Prefs::SetText(key, std::to_string(value));
}

namespace PlayerStats {

int64_t SalesRevenue()
{
    return GetLong(PlayerStats::RevenueKey);
}

int64_t SalesProfit()
{
    return GetLong(Profit);
}

int64_t BestSalePrice()
{
    return GetLong(BestSale);
}

int64_t MoneySpentOnCars()
{
    return GetLong(Spent);
}

int32_t CarsSold()
{
    return Deeds::Done(Deeds::CarSold);
}

int32_t CarsAcquired()
{
    return OwnedCars::EverAdded();
}

int32_t CarsInGarage()
{
    return int32_t(OwnedCars::Ids().size());
}

int32_t Day()
{
    return Progress::Day.Get();
}

bool CarServiced()
{
    return Prefs::GetInt(Serviced) == 1;
}

void RecordSale(int32_t price, int32_t buyPrice)
{
    SetLong(PlayerStats::RevenueKey, SalesRevenue() + price);
    if (buyPrice > 0)
        SetLong(Profit, SalesProfit() + price - buyPrice);
    SetLong(BestSale, std::max<int64_t>(BestSalePrice(), price));
    Prefs::Save();
}

void RecordCarBought(int32_t price)
{
    if (price <= 0)
        return;
    SetLong(Spent, MoneySpentOnCars() + price);
    Prefs::Save();
}

void RecordService(std::string_view service)
{
    if (CarServiced() || service.empty() || service.starts_with("teleport_"))
        return;
    if (service.starts_with("instant_"))
        service.remove_prefix(8);
    for (std::string_view other : {"refuel", "tow", "tow_rent", "inspection", "negotiation"})
        if (service == other)
            return;
    Prefs::SetInt(Serviced, 1);
    Prefs::Save();
}

}
