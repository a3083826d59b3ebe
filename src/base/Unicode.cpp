/*
 * Texts are taken apart through `TakeCharacter`, which shortens the caller's view as it reads;
 * `ToUtf16`, `Trim` and `ToUpper` loop on it until the view is empty. Damage turns into U+FFFD
 * there, so the code after it gets valid characters only. The way back goes through `Append`, and
 * `ToUtf8` joins surrogate pairs and replaces lone ones before calling it. `EqualIgnoringCase`
 * compares bytes and decodes nothing.
 */
#include "base/Unicode.h"

#include <algorithm>
#include <locale>

static constexpr char32_t Replacement = 0xFFFD;

static bool IsHighSurrogate(char32_t unit)
{
    return unit >= 0xD800 && unit <= 0xDBFF;
}

static bool IsLowSurrogate(char32_t unit)
{
    return unit >= 0xDC00 && unit <= 0xDFFF;
}

// How many bytes a sequence has that begins with `first`; 0 when none does.
static size_t SequenceLength(unsigned char first)
{
    if (first < 0x80)
        return 1;
    // 0xC0 and 0xC1 could only begin overlong forms of ASCII, and bytes above 0xF4 would pass
    // U+10FFFF.
    if (first >= 0xC2 && first <= 0xDF)
        return 2;
    if (first >= 0xE0 && first <= 0xEF)
        return 3;
    if (first >= 0xF0 && first <= 0xF4)
        return 4;
    return 0;
}

static bool IsContinuation(char byte)
{
    return (static_cast<unsigned char>(byte) & 0xC0) == 0x80;
}

// The character of a whole sequence, or the replacement for one that encodes none.
static char32_t Decode(std::string_view sequence)
{
    static constexpr char32_t leadBits[] = {0, 0x7F, 0x1F, 0x0F, 0x07};
    // Indexed by the length, like the masks above. A character below its entry was written longer
    // than needed: E0 80 AF spells 0x2F in three bytes and is refused.
    static constexpr char32_t smallest[] = {0, 0, 0x80, 0x800, 0x10000};
    char32_t character = static_cast<unsigned char>(sequence[0]) & leadBits[sequence.size()];
    for (const char byte : sequence.substr(1)) {
        if (!IsContinuation(byte))
            return Replacement;
        character = character << 6 | (static_cast<unsigned char>(byte) & 0x3F);
    }
    const bool isSurrogate = IsHighSurrogate(character) || IsLowSurrogate(character);
    return character < smallest[sequence.size()] || character > 0x10FFFF || isSurrogate ? Replacement
                                                                                        : character;
}

char32_t TakeCharacter(std::string_view& utf8)
{
    const size_t length = SequenceLength(static_cast<unsigned char>(utf8[0]));
    const bool isWhole = length > 0 && length <= utf8.size();
    const char32_t character = isWhole ? Decode(utf8.substr(0, length)) : Replacement;
    // U+FFFD itself is three bytes long; any other replacement stands for a single damaged byte.
    const bool isDamaged = character == Replacement && !utf8.starts_with("\xEF\xBF\xBD");
    // After damage only one byte goes, so what follows is tried afresh: E2 82 41 gives two
    // replacements, then "A".
    utf8.remove_prefix(isDamaged ? 1 : length);
    return character;
}

int ToUnits(char32_t character, char16_t (&units)[2])
{
    if (character < 0x10000) {
        units[0] = static_cast<char16_t>(character);
        return 1;
    }
    // 0xD7C0 is 0xD800 less 0x40, which takes off the 0x10000 that pairs don't store: U+1F600
    // becomes D83D DE00.
    units[0] = static_cast<char16_t>(0xD7C0 + (character >> 10));
    units[1] = static_cast<char16_t>(0xDC00 + (character & 0x3FF));
    return 2;
}

std::u16string ToUtf16(std::string_view utf8)
{
    std::u16string utf16;
    utf16.reserve(utf8.size());
    while (!utf8.empty()) {
        char16_t units[2];
        const int count = ToUnits(TakeCharacter(utf8), units);
        utf16.append(units, count);
    }
    return utf16;
}

static void Append(std::string& utf8, char32_t character)
{
    const auto add = [&](char32_t byte) { utf8 += static_cast<char>(byte); };
    if (character < 0x80) {
        add(character);
        return;
    }
    if (character < 0x800) {
        add(0xC0 | character >> 6);
    } else if (character < 0x10000) {
        add(0xE0 | character >> 12);
        add(0x80 | (character >> 6 & 0x3F));
    } else {
        add(0xF0 | character >> 18);
        add(0x80 | (character >> 12 & 0x3F));
        add(0x80 | (character >> 6 & 0x3F));
    }
    // The lowest six bits end every form but the one-byte one: U+20AC becomes E2 82 AC.
    add(0x80 | (character & 0x3F));
}

std::string ToUtf8(std::u16string_view utf16)
{
    std::string utf8;
    utf8.reserve(utf16.size());
    for (size_t i = 0; i < utf16.size(); i++) {
        const char32_t unit = utf16[i];
        // A high surrogate counts only with a low one right behind it, and the pair is then used
        // up together.
        if (IsHighSurrogate(unit) && i + 1 < utf16.size() && IsLowSurrogate(utf16[i + 1])) {
            Append(utf8, 0x10000 + ((unit - 0xD800) << 10) + (utf16[i + 1] - 0xDC00));
            i++;
        } else {
            Append(utf8, IsHighSurrogate(unit) || IsLowSurrogate(unit) ? Replacement : unit);
        }
    }
    return utf8;
}

bool IsWhiteSpace(char32_t character)
{
    static constexpr std::u32string_view others = U"\u0085\u00A0\u1680\u2028\u2029\u202F\u205F\u3000";
    return character == ' ' || (character >= '\t' && character <= '\r') ||
           (character >= 0x2000 && character <= 0x200A) || others.find(character) != others.npos;
}

bool IsBlank(std::string_view utf8)
{
    return Trim(utf8).empty();
}

std::string_view Trim(std::string_view utf8)
{
    // Both ends start behind the text, so a blank one gives an empty view.
    const char* begin = utf8.data() + utf8.size();
    const char* end = begin;
    for (std::string_view rest = utf8; !rest.empty();) {
        const char* const start = rest.data();
        if (IsWhiteSpace(TakeCharacter(rest)))
            continue;
        // `min` keeps the start of the first visible character, while `end` moves on with each
        // one, past any blanks in between.
        begin = std::min(begin, start);
        end = rest.data();
    }
    return {begin, static_cast<size_t>(end - begin)};
}

std::string ToUpper(std::string_view utf8)
{
    // The machine must have a locale of this name, or the constructor throws.
    static const std::locale plain("C.UTF-8"); // whatever the player's own is
    const auto& letters = std::use_facet<std::ctype<wchar_t>>(plain);
    std::u16string upper;
    while (!utf8.empty()) {
        const char32_t character = TakeCharacter(utf8);
        char16_t units[2];
        // One character gives one, so "ß" can't become "SS".
        const int count = ToUnits(char32_t(letters.toupper(wchar_t(character))), units);
        upper.append(units, size_t(count));
    }
    return ToUtf8(upper);
}

bool EqualIgnoringCase(std::string_view left, std::string_view right)
{
    const auto lower = [](char letter) {
        return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter - 'A' + 'a') : letter;
    };
    // Texts of different byte lengths are unequal, and bytes beyond ASCII must match exactly.
    return std::ranges::equal(left, right, {}, lower, lower);
}
