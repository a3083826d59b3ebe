/*
 * Reads override texts and converts their values by overload on the target type, so a caller only
 * names the field to fill. Each conversion writes its result last, after the checks that can fail.
 */
#include "economy/JsonOverrides.h"

#include "base/Rounding.h"
#include "base/Unicode.h"

#include <cmath>

namespace Economy {

JsonObject ReadOverrides(std::string_view json, std::vector<std::string>& refused)
{
    // A blank text means no overrides and isn't reported as refused.
    if (IsBlank(json))
        return {};
    const JsonValue root = MiniJson::Parse(json);
    if (const JsonObject* const overrides = root.As<JsonObject>())
        return *overrides;
    refused.push_back("(not a JSON object)");
    return {};
}

template <typename T>
static bool CopyIfAny(const T* value, T& result)
{
    if (value)
        result = *value;
    return value != nullptr;
}

bool Convert(const JsonValue& v, double& result)
{
    return CopyIfAny(v.As<double>(), result);
}

bool Convert(const JsonValue& v, bool& result)
{
    return CopyIfAny(v.As<bool>(), result);
}

bool Convert(const JsonValue& v, std::string& result)
{
    return CopyIfAny(v.As<std::string>(), result);
}

bool Convert(const JsonValue& v, int32_t& result)
{
    const double* const number = v.As<double>();
    if (!number)
        return false;
    const double whole = RoundHalfToEven(*number);
    // Leaves room for floating-point error: 2.9999999999 is within 1e-9 of 3 and passes as 3,
    // while 2.5 is half a unit off and is refused.
    if (std::abs(*number - whole) >= 1e-9)
        return false;
    result = SaturateToInt32(whole);
    return true;
}

bool Convert(const JsonValue& v, TierV2& result)
{
    const std::string* const letter = v.As<std::string>();
    TierV2 tier;
    if (!letter || !TiersV2::TryParse(*letter, tier))
        return false;
    result = tier;
    return true;
}

}
