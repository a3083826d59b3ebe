// What a preference key holds.
#pragma once

#include "engine/core/TextMap.h"

#include <cstdint>
#include <string>
#include <variant>

using PrefValue = std::variant<std::monostate, int32_t, float, std::string>; // monostate: the key is absent
using PrefValues = TextMap<PrefValue>;
