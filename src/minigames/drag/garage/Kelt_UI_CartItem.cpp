#include "minigames/drag/garage/Kelt_UI_CartItem.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "minigames/drag/garage/Kelt_UI_RemoveItem.h"

#include <fmt/format.h>

KIND(Kelt_UI_CartItem, Component)
{
    FIELD(itemNameText);
    FIELD(priceText);
    FIELD(remove);
}

void Kelt_UI_CartItem::SetItem(const Kelt_CartItem& item)
{
    const bool isWheel = item.itemType == CartItemType::Wheel; // the word means other things, too
    itemNameText->SetTerm(isWheel ? "Wheel of a car" : NameOf(item.itemType));
    priceText->SetText(fmt::format("$ {}", item.price));
    remove->item = item;
}
