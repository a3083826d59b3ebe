// Numbers as stored text: "." as the decimal point on every machine, and no text that reads as NaN.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// The shortest text that reads back as the same number. NaN is written as 0 and an infinity as the largest
// number, so whatever is written can be read.
std::string NumberToText(double value);
std::string NumberToText(float value);

// White space around, a sign, digits with a decimal point and an exponent; anything else is no number.
// "nan", "inf", hexadecimal forms and numbers too large for a double are refused; too small a one is 0.
std::optional<double> TextToNumber(std::string_view text);

// White space around, a sign and digits. Out of range is no number.
std::optional<int32_t> TextToInt32(std::string_view text);
std::optional<int64_t> TextToInt64(std::string_view text);
