// What overrides of the catalogue and of the profile have in common.
#pragma once

#include "economy/MiniJson.h"
#include "economy/TierV2.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Economy {

// The overrides in a text. A text that holds none because it is malformed joins the refused ones.
JsonObject ReadOverrides(std::string_view json, std::vector<std::string>& refused);

// Turns a JSON value into the type of `result`, or returns false and changes nothing.
bool Convert(const JsonValue& v, double& result);
bool Convert(const JsonValue& v, int32_t& result); // whole numbers, held to 32 bits
bool Convert(const JsonValue& v, bool& result);
bool Convert(const JsonValue& v, std::string& result);
bool Convert(const JsonValue& v, TierV2& result);

}
