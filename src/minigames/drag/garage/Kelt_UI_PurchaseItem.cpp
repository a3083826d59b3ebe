#include "minigames/drag/garage/Kelt_UI_PurchaseItem.h"

#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Button.h"
#include "hud/HudPart.h"
#include "minigames/drag/garage/Kelt_MainMenuManager.h"

#include <fmt/format.h>

RECORD(Kelt_CartItem)
{
    FIELD(itemType);
    FIELD(saveKey);
    FIELD(price);
}
KIND(Kelt_UI_PurchaseItem, Component)
{
    FIELD(item);
    FIELD(priceText);
    FIELD(bought);
}

void Kelt_UI_PurchaseItem::OnCreated()
{
    Get<Button>()->onClick.Add(this, [this] {
        CheckPurchase();
        Kelt_MainMenuManager::instance->CheckItemPurchased(item);
    });
}

bool Kelt_UI_PurchaseItem::CheckPurchase()
{
    const bool isPurchased = Prefs::Has(item.saveKey);
    HudPart::Write(priceText, isPurchased ? "" : fmt::format("${}", item.price));
    HudPart::Show(bought, isPurchased);
    return isPurchased;
}
