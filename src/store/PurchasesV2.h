// What was bought for good in the second economy's store.
#pragma once

namespace PurchasesV2 {

bool NoBillsForever();

}
