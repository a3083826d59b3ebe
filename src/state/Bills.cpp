/*
 * Keeps the debt and its count of days in the prefs; Add and Settle change both inside one
 * AllOrNothing.
 */
#include "state/Bills.h"

#include "base/Rounding.h"
#include "engine/prefs/AllOrNothing.h"
#include "startup/QorPlayerPref.h"
#include "state/BillsServiceV2.h"

static constexpr std::string_view OwedKey = "TotalTaxes";
static constexpr std::string_view DaysKey = "TaxesDaysPassed";

namespace Bills {

int32_t Owed()
{
    return Prefs::GetInt(OwedKey);
}

int32_t DaysDue()
{
    return Prefs::GetInt(DaysKey);
}

bool KeepOfficeShut()
{
    return Owed() > 0 && DaysDue() >= DaysBorne && QorPlayerPref::Money.Get() >= Owed();
}

void Add(int32_t coins, bool isDueAtOnce)
{
    AllOrNothing bill;
    // The first bill doesn't count a day unless due at once: three ordinary bills of 100 leave 300
    // owed and 2 days.
    if (isDueAtOnce || Owed() > 0)
        Prefs::SetInt(DaysKey, DaysDue() + 1);
    // Added as doubles, so a huge debt saturates and doesn't overflow.
    SetOwed(SaturateToInt32(double(Owed()) + coins));
    bill.Keep();
}

void SetOwed(int32_t coins)
{
    Prefs::SetInt(OwedKey, coins);
}

void Settle()
{
    AllOrNothing payment;
    Prefs::SetInt(OwedKey, 0);
    Prefs::SetInt(DaysKey, 0);
    BillsServiceV2::Paid();
    payment.Keep();
    Prefs::Save();
}

}
