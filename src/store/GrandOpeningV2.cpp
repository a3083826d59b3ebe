#include "store/GrandOpeningV2.h"

void GrandOpeningV2::AtSessionStart() {}
