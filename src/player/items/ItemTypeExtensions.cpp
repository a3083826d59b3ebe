#include "player/items/ItemTypeExtensions.h"

#include "player/items/ItemScript.h"

#include <utility>

namespace Hearthforge {

static bool IsCapital(char letter)
{
    return letter >= 'A' && letter <= 'Z';
}

std::string ItemTypeExtensions::SplitPascalCase(std::string_view text)
{
    std::string words;
    for (const char letter : text) {
        if (IsCapital(letter) && !words.empty() && !IsCapital(words.back()))
            words += ' ';
        words += letter;
    }
    return words;
}

std::string ItemTypeExtensions::StringName(ItemType type)
{
    static constexpr std::pair<ItemType, const char*> CalledOtherwise[]{
        {ItemType::None, ""},
        {ItemType::GasStationLady, "Gas Station Attendant"},
        {ItemType::DealershipOpen, "Dealership Door"},
        {ItemType::TowingCar, "Tow Truck"},
        {ItemType::AutomaticWasher, "Automatic Car Wash"},
        {ItemType::CarDetail, "Car Detailing"},
    };
    for (const auto& [called, name] : CalledOtherwise)
        if (called == type)
            return name;
    for (const auto& [name, named] : EnumNames<ItemType>::list)
        if (named == type)
            return SplitPascalCase(name);
    return "";
}

}
