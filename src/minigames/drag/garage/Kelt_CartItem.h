// Something that the drag garage sells for a car.
#pragma once

#include "engine/core/ValueTypes.h"

#include <string>

enum class CartItemType : int32_t { Paint, Wheel, Spoiler, Decal, Neon, Engine, Handling, Speed };
ENUM_NAMES(CartItemType, {"Paint", CartItemType::Paint}, {"Wheel", CartItemType::Wheel},
           {"Spoiler", CartItemType::Spoiler}, {"Decal", CartItemType::Decal}, {"Neon", CartItemType::Neon},
           {"Engine", CartItemType::Engine}, {"Handling", CartItemType::Handling},
           {"Speed", CartItemType::Speed});

inline std::string_view NameOf(CartItemType type)
{
    return EnumNames<CartItemType>::list[size_t(type)].first;
}

struct Kelt_CartItem {
    CartItemType itemType = CartItemType::Paint;
    std::string saveKey; // there once it is bought
    int32_t price = 0;   // coins
    std::string look;    // what it puts on: a colour, or the number of a part
};
