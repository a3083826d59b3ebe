// The first economy's passes.
#pragma once

#include "store/FreeKind.h"

#include <string_view>

namespace FreeRewards {

std::string_view Key(FreeKind kind);
int32_t Count(FreeKind kind);
bool Has(FreeKind kind);
void Add(FreeKind kind, int32_t amount);
bool TryUse(FreeKind kind); // false: there is none, and nothing changes
std::string_view Title(FreeKind kind);

}
