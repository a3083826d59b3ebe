// What was bought for good in the second economy's store.
#pragma once

namespace PurchasesV2 {

void Ensure(); // its products can be bought

bool NoBillsForever();

}
