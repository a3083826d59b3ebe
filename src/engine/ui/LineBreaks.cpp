/*
 * Decides whether a line may end between two characters without a space. At least one of them has
 * to stand alone, and neither may cling to the other: closing signs and small kana don't begin a
 * line, opening brackets and currency signs don't end one.
 */
#include "engine/ui/LineBreaks.h"

#include <string_view>

namespace {

// Ideographs, kana and the full-width signs among them. Korean keeps its words together.
bool StandsAlone(char32_t character)
{
    return (character >= 0x2E80 && character <= 0x312F) || (character >= 0x3190 && character <= 0x4DBF) ||
           (character >= 0x4E00 && character <= 0x9FFF) || (character >= 0xF900 && character <= 0xFAFF) ||
           (character >= 0xFF00 && character <= 0xFFEF) || (character >= 0x20000 && character <= 0x3FFFF);
}

bool MayBeginLine(char32_t character)
{
    constexpr std::u32string_view never =
        U"!%),.:;?]}"
        U"¢°’”‰′″℃…、。々〉》」』】〕〗〞〟ぁぃぅぇぉっゃゅょゎゕゖ゛゜ゝゞァィゥェォッャュョヮヵヶ・ーヽヾ"
        U"！％），．：；？］｝～｡｣､･";
    return never.find(character) == never.npos;
}

bool MayEndLine(char32_t character)
{
    constexpr std::u32string_view never = U"$([{£¥‘“〈《「『【〔〖〝＄（［｛｢￡￥";
    return never.find(character) == never.npos;
}

}

bool MayBreakBetween(char32_t before, char32_t behind)
{
    // 中 and 文 may part, 中 and 。 may not, nor may two Latin letters.
    return (StandsAlone(before) || StandsAlone(behind)) && MayEndLine(before) && MayBeginLine(behind);
}
