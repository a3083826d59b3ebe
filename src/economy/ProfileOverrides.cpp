/*
 * Applies overrides to a profile one by one: a key that SetPath turns down joins the refused ones,
 * and the rest still take effect.
 */
#include "economy/ProfileOverrides.h"

#include "base/NumberText.h"

namespace Economy {

std::optional<size_t> ElementIndex(std::string_view name, size_t count)
{
    TierV2 tier;
    // A tier's name stands for its number, so an element can be named either way.
    const std::optional<int32_t> index =
        TiersV2::TryParse(name, tier) ? static_cast<int32_t>(tier) : TextToInt32(name);
    if (!index || *index < 0 || static_cast<size_t>(*index) >= count)
        return std::nullopt;
    return static_cast<size_t>(*index);
}

std::vector<std::string> EconomyProfileV2::ApplyOverrides(std::string_view json)
{
    std::vector<std::string> refused;
    for (const JsonMember& member : ReadOverrides(json, refused)) {
        if (!SetPath(*this, member.key, member.value))
            refused.push_back(member.key);
    }
    return refused;
}

}
