// The offer of the day.
#pragma once

namespace DealOfDayV2 {

void AtSessionStart();

}
