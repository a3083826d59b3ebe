#include "minigames/drag/garage/Kelt_UI_CartItem.h"

#include "engine/core/Members.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "minigames/drag/garage/Kelt_MainMenuManager.h"

#include <fmt/format.h>

KIND(Kelt_UI_CartItem, Component)
{
    FIELD(itemNameText);
    FIELD(priceText);
    FIELD(remove);
}

void Kelt_UI_CartItem::SetItem(const Kelt_CartItem& item)
{
    static constexpr const char* Names[]{"Paint", "Wheel",  "Spoiler",  "Decal",
                                         "Neon",  "Engine", "Handling", "Speed"};
    itemNameText->SetTerm(Names[size_t(item.itemType)]);
    priceText->SetText(fmt::format("$ {}", item.price));
    remove->onClick.Add(this, [item] { Kelt_MainMenuManager::instance->RemoveItemFromCart(item); });
}
