#include "store/DealOfDayV2.h"

void DealOfDayV2::AtSessionStart() {}
