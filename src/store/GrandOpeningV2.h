// The offer that welcomes a new dealer.
#pragma once

namespace GrandOpeningV2 {

void AtSessionStart();

}
