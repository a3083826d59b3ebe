// The first economy's passes.
#pragma once

#include "store/FreeKind.h"

#include <string_view>

namespace FreeRewards {

std::string_view Key(FreeKind kind);
int32_t Count(FreeKind kind);

}
