// One argument of a call by name: what authored listeners, templates and delayed calls can hand over.
#pragma once

#include "engine/core/Ref.h"

#include <cstdint>
#include <string>
#include <variant>

enum class ArgumentKind : uint8_t { Bool, Int, Float, Text, Object };

using Value = std::variant<bool, int32_t, float, std::string, Ref<Referable>>; // in the order of ArgumentKind

inline ArgumentKind KindOfArgument(const Value& value)
{
    return ArgumentKind(value.index());
}
