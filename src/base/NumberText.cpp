/*
 * Numbers pass through `std::to_chars` and `std::from_chars`, which ignore the locale. Writing
 * first replaces what has no readable form; reading trims, checks how the number starts, then
 * demands that the parser used up the whole text. `IsTiny` reads the exponent with `TextToInt32`,
 * so a floating-point read may lead to an integer one, which goes no deeper.
 */
#include "base/NumberText.h"

#include "base/Unicode.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <type_traits>

template <typename Real>
static std::string ToText(Real value)
{
    constexpr Real largest = std::numeric_limits<Real>::max();
    // NaN is singled out first because `clamp` can't order it.
    const Real finite = std::isnan(value) ? Real(0) : std::clamp(value, -largest, largest);
    char text[32];
    const std::to_chars_result result = std::to_chars(text, text + sizeof text, finite);
    return std::string(text, result.ptr);
}

std::string NumberToText(double value)
{
    return ToText(value);
}

std::string NumberToText(float value)
{
    return ToText(value);
}

// The readers below take no "+", but would take "nan", "inf" and a second sign.
static bool StartsWithDigits(std::string_view text)
{
    return !text.empty() && ((text[0] >= '0' && text[0] <= '9') || text[0] == '.');
}

// Tells a number that is out of range because it is nearly 0 from one that is too large.
static bool IsTiny(std::string_view number)
{
    const size_t exponentSign = std::min(number.find_first_of("eE"), number.size());
    const std::string_view digits = number.substr(0, exponentSign);
    const auto firstDigit = int64_t(digits.find_first_of("123456789"));
    const auto point = int64_t(std::min(digits.find('.'), digits.size()));
    const std::string_view exponent = number.substr(std::min(exponentSign + 1, number.size()));
    // Replaces an exponent that doesn't fit 32 bits; the sum below is in 64 bits and can't
    // overflow.
    const int64_t beyondAll = exponent.starts_with('-') ? INT32_MIN : INT32_MAX;
    // Estimates the power of ten of the first digit that isn't 0: "1e-400" gives 1 - 0 - 400 =
    // -399, tiny, and "1e400" gives 401, too large.
    return point - firstDigit + (exponent.empty() ? 0 : TextToInt32(exponent).value_or(beyondAll)) < 0;
}

template <typename Number>
static std::optional<Number> Read(std::string_view text)
{
    text = Trim(text);
    const bool hasSign = text.starts_with('-') || text.starts_with('+');
    if (!StartsWithDigits(text.substr(hasSign ? 1 : 0)))
        return std::nullopt;
    // `from_chars` reads a minus but no plus.
    if (text[0] == '+')
        text.remove_prefix(1);
    Number number{};
    const char* const end = text.data() + text.size();
    const std::from_chars_result result = std::from_chars(text.data(), end, number);
    if constexpr (std::is_floating_point_v<Number>)
        if (result.ec == std::errc::result_out_of_range && result.ptr == end && IsTiny(text))
            return Number(0);
    if (result.ec != std::errc{} || result.ptr != end)
        return std::nullopt;
    return number;
}

std::optional<double> TextToNumber(std::string_view text)
{
    return Read<double>(text);
}

std::optional<int32_t> TextToInt32(std::string_view text)
{
    return Read<int32_t>(text);
}

std::optional<int64_t> TextToInt64(std::string_view text)
{
    return Read<int64_t>(text);
}
