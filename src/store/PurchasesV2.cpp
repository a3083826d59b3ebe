#include "store/PurchasesV2.h"

#include "engine/prefs/Prefs.h"

void PurchasesV2::Ensure() {}

bool PurchasesV2::NoBillsForever()
{
    return Prefs::GetInt("v2_bill_free") == 1;
}
