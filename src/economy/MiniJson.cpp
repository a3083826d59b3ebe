/*
 * Reads JSON by recursive descent: Value looks at the first character behind any white space and
 * hands over to the reader for a string, an array, an object, a word or a number. The readers
 * share the text and one position, which they move behind what they have read. Arr and Obj leave
 * brackets and commas to List and call Value for their items with a depth one greater. Malformed
 * text throws std::runtime_error, which Parse turns into null.
 */
#include "economy/MiniJson.h"

#include "base/NumberText.h"
#include "base/Unicode.h"

#include <algorithm>
#include <charconv>
#include <stdexcept>
#include <unordered_map>

namespace Economy::MiniJson {

static char Peek(std::string_view s, size_t i)
{
    if (i >= s.size())
        throw std::runtime_error("the text ends too early");
    return s[i];
}

static char Take(std::string_view s, size_t& i)
{
    const char character = Peek(s, i);
    i++;
    return character;
}

static void Expect(std::string_view s, size_t& i, char expected)
{
    if (Take(s, i) != expected)
        throw std::runtime_error(std::string("expected ") + expected);
}

void Skip(std::string_view s, size_t& i)
{
    while (i < s.size()) {
        std::string_view rest = s.substr(i);
        if (!IsWhiteSpace(TakeCharacter(rest)))
            return;
        i = s.size() - rest.size();
    }
}

static bool TakeWord(std::string_view s, size_t& i, std::string_view word)
{
    if (!s.substr(i).starts_with(word))
        return false;
    i += word.size();
    return true;
}

static double Number(std::string_view s, size_t& i)
{
    // Takes the whole run of characters that a number can hold: for "12.5," the end is 4, and the
    // comma stays for the caller.
    const size_t end = std::min(s.find_first_not_of("+-0123456789.eE", i), s.size());
    const std::optional<double> number = TextToNumber(s.substr(i, end - i));
    if (!number)
        throw std::runtime_error("not a number");
    i = end;
    return *number;
}

JsonValue Value(std::string_view s, size_t& i, int depth)
{
    Skip(s, i);
    switch (Peek(s, i)) {
    case '"':
        return {Str(s, i)};
    case '[':
        return {Arr(s, i, depth)};
    case '{':
        return {Obj(s, i, depth)};
    }

    if (TakeWord(s, i, "true"))
        return {true};
    if (TakeWord(s, i, "false"))
        return {false};
    if (TakeWord(s, i, "null"))
        return {};
    return {Number(s, i)};
}

// Reads items up to the closing bracket. A comma must be followed by another item.
template <typename ReadItem>
static void List(std::string_view s, size_t& i, int depth, char close, ReadItem readItem)
{
    // The outermost list has depth 0, so depths 0 to 199 pass: 200 lists inside each other.
    if (depth >= MaxDepth)
        throw std::runtime_error("nested too deeply");
    i++;
    Skip(s, i);
    if (Peek(s, i) == close) {
        i++;
        return;
    }
    char next = ',';
    while (next == ',') {
        Skip(s, i);
        readItem();
        Skip(s, i);
        next = Take(s, i);
    }
    if (next != close)
        throw std::runtime_error("a list goes on without a comma");
}

JsonObject Obj(std::string_view s, size_t& i, int depth)
{
    JsonObject object;
    // Where each key stands in the object: {"a":1,"b":2,"a":3} gives a = 3, then b = 2. An index
    // stays right when the vector grows, as a pointer would not.
    std::unordered_map<std::string, size_t> places;
    List(s, i, depth, '}', [&] {
        std::string key = Str(s, i);
        Skip(s, i);
        Expect(s, i, ':');
        JsonValue value = Value(s, i, depth + 1);
        const auto [place, isNew] = places.try_emplace(key, object.size());
        if (isNew)
            object.push_back({std::move(key), std::move(value)});
        else
            object[place->second].value = std::move(value);
    });
    return object;
}

JsonArray Arr(std::string_view s, size_t& i, int depth)
{
    JsonArray array;
    List(s, i, depth, ']', [&] { array.push_back(Value(s, i, depth + 1)); });
    return array;
}

static char16_t HexUnit(std::string_view digits)
{
    uint16_t unit = 0;
    const char* const end = digits.data() + digits.size();
    const std::from_chars_result result = std::from_chars(digits.data(), end, unit, 16);
    // from_chars stops at the first character that isn't a hex digit, so "12G4" is caught by the
    // pointer, and a code cut short by the size.
    if (digits.size() != 4 || result.ec != std::errc{} || result.ptr != end)
        throw std::runtime_error("not a character code");
    return static_cast<char16_t>(unit);
}

// Adjoining "\u" escapes are read together, since two of them can make one character.
static std::string EscapedUnits(std::string_view s, size_t& i)
{
    std::u16string units;
    while (s.substr(i).starts_with("\\u")) {
        units += HexUnit(s.substr(i + 2, 4));
        i += 6;
    }
    return ToUtf8(units);
}

static char Unescape(char letter)
{
    // The two strings pair up by position. A character that isn't in the first, such as a quote or
    // a slash, stands for itself.
    static constexpr std::string_view letters = "bfnrt";
    static constexpr std::string_view meanings = "\b\f\n\r\t";
    const size_t index = letters.find(letter);
    return index == letters.npos ? letter : meanings[index];
}

std::string Str(std::string_view s, size_t& i)
{
    Expect(s, i, '"');
    std::string text;
    while (Peek(s, i) != '"') {
        if (s.substr(i).starts_with("\\u")) {
            text += EscapedUnits(s, i);
        } else if (s[i] == '\\') {
            i++;
            text += Unescape(Take(s, i));
        } else {
            // Without a closing quote the run goes to the end of the text, and the next Peek
            // throws.
            const size_t end = std::min(s.find_first_of("\"\\", i), s.size());
            text += s.substr(i, end - i);
            i = end;
        }
    }
    i++;
    return text;
}

JsonValue Parse(std::string_view json)
{
    try {
        size_t i = 0;
        JsonValue value = Value(json, i);
        Skip(json, i);
        // Text behind the value, as in "1 2", makes the whole malformed.
        return i == json.size() ? value : JsonValue{};
    } catch (const std::runtime_error&) {
        return {};
    }
}

}
