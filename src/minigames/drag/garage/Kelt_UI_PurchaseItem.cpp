#include "minigames/drag/garage/Kelt_UI_PurchaseItem.h"

#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "minigames/drag/garage/Kelt_MainMenuManager.h"

#include <fmt/format.h>

RECORD(Kelt_CartItem)
{
    FIELD(itemType);
    FIELD(saveKey);
    FIELD(price);
    FIELD(look);
}
KIND(Kelt_UI_PurchaseItem, Component)
{
    FIELD(item);
    FIELD(pricePanel);
    FIELD(priceText);
    FIELD(boughtMark);
    FIELD(chosenMark);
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
    isPurchased = Prefs::Has(item.saveKey);
    pricePanel->SetActive(!isPurchased);
    priceText->SetText(isPurchased ? "" : fmt::format("${}", item.price));
    boughtMark->SetActive(isPurchased);
    const Ref<Kelt_MainMenuManager>& garage = Kelt_MainMenuManager::instance;
    chosenMark->SetActive(garage && garage->IsInCart(item));
    return isPurchased;
}
