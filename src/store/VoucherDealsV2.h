// Vouchers, several at a time.
#pragma once

namespace VoucherDealsV2 {

void AtSessionStart();

}
