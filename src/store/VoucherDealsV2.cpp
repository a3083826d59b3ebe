#include "store/VoucherDealsV2.h"

void VoucherDealsV2::AtSessionStart() {}
