#include "player/items/ItemTypeExtensions.h"

#include "player/items/ItemScript.h"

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
    switch (type) {
    case ItemType::None:
        return "";
    case ItemType::GasStationLady:
        return "Gas Station Attendant";
    case ItemType::DealershipOpen:
        return "Dealership Door";
    case ItemType::TowingCar:
        return "Tow Truck";
    case ItemType::AutomaticWasher:
        return "Automatic Car Wash";
    case ItemType::CarDetail:
        return "Car Detailing";
    default:
        break;
    }
    for (const auto& [name, named] : EnumNames<ItemType>::list)
        if (named == type)
            return SplitPascalCase(name);
    return "";
}

}
