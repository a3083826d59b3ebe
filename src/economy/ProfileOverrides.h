// Changing the profile, or any group of it, by the names of its fields.
#pragma once

#include "economy/JsonOverrides.h"
#include "economy/ProfileFields.h"

#include <optional>
#include <string_view>
#include <utility>

namespace Economy {

// One refused element refuses the whole array.
template <typename T>
bool Convert(const JsonValue& v, std::vector<T>& result);

// A group is built anew: what the value doesn't name gets the group's own default, not what stood there.
template <IsProfileClass Group>
bool Convert(const JsonValue& v, Group& result);

// Follows a dotted path down from `target` and changes the value at its end. Elements of an array are named
// by their index or, in tables by tier, by a letter.
template <typename T>
bool SetPath(T& target, std::string_view path, const JsonValue& value);

// Where a name leads in an array of `count` elements, if it does.
std::optional<size_t> ElementIndex(std::string_view name, size_t count);

// These hand the member of that name to `use` and return its answer, or false when there is no such member.
template <typename T, typename Use>
bool UseMember(T&, std::string_view, Use)
{
    return false;
}

template <typename T, typename Use>
bool UseMember(std::vector<T>& array, std::string_view name, Use use)
{
    const std::optional<size_t> index = ElementIndex(name, array.size());
    return index && use(array[*index]);
}

template <IsProfileClass Group, typename Use>
bool UseMember(Group& group, std::string_view name, Use use)
{
    const auto useNamed = [&](auto... fields) { return ((fields.name == name && use(fields.value)) || ...); };
    return std::apply(useNamed, Fields(group));
}

template <typename T>
bool SetPath(T& target, std::string_view path, const JsonValue& value)
{
    const size_t dot = path.find('.');
    return UseMember(target, path.substr(0, dot), [&](auto& member) {
        return dot == path.npos ? Convert(value, member) : SetPath(member, path.substr(dot + 1), value);
    });
}

template <typename T>
bool Convert(const JsonValue& v, std::vector<T>& result)
{
    const JsonArray* const elements = v.As<JsonArray>();
    if (!elements)
        return false;
    std::vector<T> array(elements->size());
    for (size_t i = 0; i < array.size(); i++) {
        if (!Convert((*elements)[i], array[i]))
            return false;
    }
    result = std::move(array);
    return true;
}

template <IsProfileClass Group>
bool Convert(const JsonValue& v, Group& result)
{
    const JsonObject* const members = v.As<JsonObject>();
    if (!members)
        return false;
    Group group;
    for (const JsonMember& member : *members) {
        const auto convert = [&](auto& field) { return Convert(member.value, field); };
        if (!UseMember(group, member.key, convert))
            return false;
    }
    result = std::move(group);
    return true;
}

}
