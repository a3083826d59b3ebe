#include "meta/FirstUseHint.h"

#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "player/items/ItemScript.h"
#include "state/EconomyService.h"

KIND(FirstUseHint, Component) {}

using Hearthforge::ItemType;

// Where the save remembers it; none for what nobody needs a hint for.
static const char* KeyOf(ItemType type)
{
    switch (type) {
    case ItemType::Bed:
        return "FirstUse_Bed";
    case ItemType::Car:
        return "FirstUse_Car";
    case ItemType::Computer:
        return "FirstUse_Computer";
    default:
        return nullptr;
    }
}

bool FirstUseHint::IsHinted(ItemType type)
{
    return KeyOf(type);
}

bool FirstUseHint::IsUsed(ItemType type)
{
    return Prefs::Has(KeyOf(type));
}

void FirstUseHint::Attach(Hearthforge::ItemScript& item)
{
    if (!EconomyService::IsV2() && IsHinted(item.itemType) && !IsUsed(item.itemType))
        item.Object().GetOrAdd<FirstUseHint>();
}

void FirstUseHint::MarkUsed(ItemType type)
{
    if (IsHinted(type) && !IsUsed(type))
        Prefs::SetInt(KeyOf(type), 1);
}
