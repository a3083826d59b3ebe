// What a kind of thing is called, for things without a name of their own.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Hearthforge {

enum class ItemType : int32_t;

namespace ItemTypeExtensions {
std::string StringName(ItemType type);
std::string SplitPascalCase(std::string_view text); // "TrashBag" is "Trash Bag"
}

}
