// A small JSON reader for overrides of the economy.
//
// It is lenient with numbers ("+5", "007") and strict with commas. Objects keep the order in which their keys
// first appear; a key given twice keeps its place and takes the last value.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace Economy {

struct JsonMember;
struct JsonValue;
using JsonObject = std::vector<JsonMember>;
using JsonArray = std::vector<JsonValue>;

struct JsonValue {
    std::variant<std::monostate, bool, double, std::string, JsonArray, JsonObject> value;

    // The value when it is of this type, else null.
    template <typename T>
    const T* As() const
    {
        return std::get_if<T>(&value);
    }
};

struct JsonMember {
    std::string key;
    JsonValue value;
};

namespace MiniJson {

inline constexpr int MaxDepth = 200; // objects and arrays inside each other

// The value of the whole text; null when the text is malformed.
JsonValue Parse(std::string_view json);

// Read one value of `s` at `i` and move `i` behind it. They throw std::runtime_error on malformed text.
JsonValue Value(std::string_view s, size_t& i, int depth = 0);
JsonObject Obj(std::string_view s, size_t& i, int depth = 0);
JsonArray Arr(std::string_view s, size_t& i, int depth = 0);
std::string Str(std::string_view s, size_t& i);
void Skip(std::string_view s, size_t& i); // white space

}

}
