#include "base/NumberText.h"
#include "base/Unicode.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

TEST(NumberText, ReadsBackWhatItWrote)
{
    const double values[] = {0, -0.5, 0.1 + 0.2, 1e-5, 5e-324, 1.7976931348623157e308, 14760};
    for (const double value : values)
        EXPECT_EQ(TextToNumber(NumberToText(value)), value);
    EXPECT_EQ(NumberToText(0.25), "0.25");
    EXPECT_EQ(NumberToText(0.1f), "0.1");
    EXPECT_EQ(NumberToText(std::nan("")), "0");
    EXPECT_TRUE(TextToNumber(NumberToText(-std::numeric_limits<double>::infinity())));
}

TEST(NumberText, TakesOnlyPlainNumbers)
{
    const std::pair<const char*, double> numbers[] = {
        {" 12.5\t", 12.5},
        {"+3", 3},
        {"-.5", -0.5},
        {"1.", 1},
        {"1E+2", 100},
        {"007", 7},
        {"1e-400", 0},
        {"-0.001e-99999999999", 0},
        {"\u00A0"
         "1\u3000",
         1},
    };
    for (const auto& [text, value] : numbers)
        EXPECT_EQ(TextToNumber(text), value) << text;
    for (const char* text : {"", " ", "nan", "-nan", "inf", "+infinity", "0x10", "1,5", "1e", "1 2", "+-1",
                             "--1", ".", "- 1", "1e999", "0.001e999"})
        EXPECT_FALSE(TextToNumber(text)) << text;
}

TEST(NumberText, WholeNumbersStayInRange)
{
    EXPECT_EQ(TextToInt32(" -2147483648 "), std::numeric_limits<int32_t>::min());
    EXPECT_EQ(TextToInt64("9223372036854775807"), std::numeric_limits<int64_t>::max());
    for (const char* text : {"2147483648", "1.0", "1e3", "", "+"})
        EXPECT_FALSE(TextToInt32(text)) << text;
}

TEST(Unicode, ConvertsBothWays)
{
    const std::string text = "a\u00E9\u20AC\U0001F697\uFFFDz";
    EXPECT_EQ(ToUtf16(text), u"a\u00E9\u20AC\U0001F697\uFFFDz");
    EXPECT_EQ(ToUtf8(ToUtf16(text)), text);
}

TEST(Unicode, MarksDamage)
{
    const std::pair<std::string, std::u16string> damaged[] = {
        {"\x80"
         "a",
         u"\uFFFDa"},                                      // a continuation without a beginning
        {"\xE2\x82", u"\uFFFD\uFFFD"},                     // cut off
        {"\xC0\xAF", u"\uFFFD\uFFFD"},                     // longer than needed
        {"\xED\xA0\x80", u"\uFFFD\uFFFD\uFFFD"},           // half of a pair
        {"\xF4\x90\x80\x80", u"\uFFFD\uFFFD\uFFFD\uFFFD"}, // above the last character
        {"\xE2"
         "a",
         u"\uFFFDa"},
    };
    for (const auto& [utf8, utf16] : damaged)
        EXPECT_EQ(ToUtf16(utf8), utf16);
    EXPECT_EQ(ToUtf8(std::u16string{0xD83D, u'a', 0xDE97}), "\uFFFDa\uFFFD");
}

TEST(Unicode, TrimsEveryWhiteSpace)
{
    EXPECT_EQ(Trim(" \t\u00A0\u2003"
                   "a b\u3000\r\n"),
              "a b");
    EXPECT_EQ(Trim(""), "");
    EXPECT_TRUE(IsBlank("\u2028\u0085 "));
    EXPECT_FALSE(IsBlank(" . "));
    EXPECT_TRUE(EqualIgnoringCase("V2", "v2"));
    EXPECT_FALSE(EqualIgnoringCase("v2", "v22"));
}

TEST(Unicode, WritesCapitals)
{
    EXPECT_EQ(ToUpper("Mill Lane 3, Caf\u00E9"), "MILL LANE 3, CAF\u00C9");
}
