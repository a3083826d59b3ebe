/*
 * Charges the nightly bill of the second economy and remembers what it is made of. Bills holds the
 * total that the player owes; the keys here hold its split into rent, insurance and tax, and
 * whether the ad discount is used. ChargeNight raises both sides together, ApplyAdDiscount lowers
 * both, and Bills::Settle calls Paid to clear the split.
 */
#include "state/BillsServiceV2.h"

#include "base/Rounding.h"
#include "economy/EconomyProfileV2.h"
#include "engine/prefs/AllOrNothing.h"
#include "engine/text/Texts.h"
#include "hud/GameCanvas.h"
#include "startup/Analytics/Telemetry.h"
#include "state/Bills.h"
#include "state/EconomyService.h"
#include "state/PlayerStats.h"
#include "state/Progress.h"
#include "store/PurchasesV2.h"

#include <fmt/format.h>

#include <algorithm>

using Hearthforge::GameCanvas;

static constexpr std::string_view RentKey = "v2_bill_rent";
static constexpr std::string_view InsuranceKey = "v2_bill_insurance";
static constexpr std::string_view TaxKey = "v2_bill_tax";
static constexpr std::string_view AdUsedKey = "v2_bill_ad_used";

static void Raise(std::string_view key, double amount)
{
    // The sum is a double, so it saturates at the end of the integer range.
    Prefs::SetInt(key, SaturateToInt32(Prefs::GetInt(key) + amount));
}

int32_t BillsServiceV2::Rent()
{
    return Prefs::GetInt(RentKey);
}

int32_t BillsServiceV2::Insurance()
{
    return Prefs::GetInt(InsuranceKey);
}

int32_t BillsServiceV2::Tax()
{
    return Prefs::GetInt(TaxKey);
}

bool BillsServiceV2::AdUsed()
{
    return Prefs::GetInt(AdUsedKey) == 1;
}

int32_t BillsServiceV2::OfficeLevel()
{
    return std::clamp(Progress::DealershipLevel.Get(), 0, 3);
}

void BillsServiceV2::ChargeNight(int32_t day)
{
    const Economy::BillValues& values = EconomyService::Profile().bills;
    // With reliefDays at 3, days 0 to 2 cost nothing and leave no telemetry either.
    if (day < values.reliefDays)
        return;
    if (PurchasesV2::NoBillsForever()) {
        Telemetry::EconV2Action("bill_waived", {.detail = "bill_free", .n = day});
        return;
    }
    const int32_t rent = values.officeRent[size_t(OfficeLevel())];
    const int32_t insurance = values.perCar * PlayerStats::CarsInGarage();
    // RevenueToday must still hold the day's takings here. With rent 100, two cars at 30 and 5%
    // tax on 1000, the night costs 100 + 60 + 50 = 210.
    const auto tax = SaturateToInt32(RoundHalfToEvenSingle(values.salesTax * Progress::RevenueToday.Get()));
    const int32_t amount = SaturateToInt32(double(rent) + insurance + tax);
    if (amount <= 0)
        return;

    AllOrNothing bill;
    // The total and its parts have to change together. Bills::Add opens its own AllOrNothing
    // inside this one.
    Bills::Add(amount, false);
    Raise(RentKey, rent);
    Raise(InsuranceKey, insurance);
    Raise(TaxKey, tax);
    // A new night makes the discount available again, and it then applies to all that is owed,
    // older nights included.
    Prefs::SetInt(AdUsedKey, 0);
    bill.Keep();
    Prefs::Save();

    const std::string parts = fmt::format("rent:{}|insurance:{}|tax:{}", rent, insurance, tax);
    Telemetry::EconV2Action(
        "bill_charged",
        {.amount = amount, .currency = "coins", .value = Bills::Owed(), .detail = parts, .n = day});
    if (GameCanvas::Instance)
        GameCanvas::Instance->Show_Warning_Not(Texts::Get("V2_BillsCharged", "Today's bills have come."),
                                               true);
}

void BillsServiceV2::ApplyAdDiscount()
{
    if (AdUsed())
        return;
    const float rest = 1 - float(EconomyService::Profile().bills.adDiscount);
    const auto lowered = [rest](int32_t coins) {
        return SaturateToInt32(RoundHalfToEvenSingle(rest * float(coins)));
    };
    // All the old amounts are read before the first write below.
    const int32_t before = Bills::Owed(), total = lowered(before);
    const int32_t rent = lowered(Rent()), insurance = lowered(Insurance());

    AllOrNothing discount;
    Bills::SetOwed(total);
    Prefs::SetInt(RentKey, rent);
    Prefs::SetInt(InsuranceKey, insurance);
    // Tax takes up the rounding: parts of 11 each at half price make a total of 16, with rent 6,
    // insurance 6 and tax 4; rounded by itself, tax would be 6 and the sum 18.
    Prefs::SetInt(TaxKey, SaturateToInt32(double(total) - rent - insurance)); // the parts make the total
    Prefs::SetInt(AdUsedKey, 1);
    discount.Keep();
    Prefs::Save();
    Telemetry::EconV2Action("bill_ad_discount",
                            {.amount = before - total, .currency = "coins", .value = total});
}

void BillsServiceV2::Paid()
{
    // In the first economy the split isn't used, so its keys are left alone.
    if (EconomyService::IsV2())
        for (const std::string_view key : {RentKey, InsuranceKey, TaxKey, AdUsedKey})
            Prefs::SetInt(key, 0);
}
