#include "store/PurchasesV2.h"

#include "engine/prefs/Prefs.h"

void PurchasesV2::Ensure() {}

// Nothing is sold yet.
bool PurchasesV2::Available(std::string_view /*product*/)
{
    return false;
}

std::string PurchasesV2::Price(std::string_view /*product*/)
{
    return "";
}

void PurchasesV2::Buy(std::string_view /*product*/, std::string_view /*source*/) {}

Event<std::string>& PurchasesV2::Granted()
{
    static Event<std::string> granted;
    return granted;
}

bool PurchasesV2::NoBillsForever()
{
    return Prefs::GetInt("v2_bill_free") == 1;
}
