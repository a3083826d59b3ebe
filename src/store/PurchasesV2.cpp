#include "store/PurchasesV2.h"

#include "engine/prefs/Prefs.h"

bool PurchasesV2::NoBillsForever()
{
    return Prefs::GetInt("v2_bill_free") == 1;
}
