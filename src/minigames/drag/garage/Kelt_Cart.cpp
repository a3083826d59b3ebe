// The cart of the drag garage.
#include "engine/core/Find.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "minigames/drag/Kelt_API.h"
#include "minigames/drag/Kelt_Player.h"
#include "minigames/drag/garage/Kelt_Look.h"
#include "minigames/drag/garage/Kelt_MainMenuManager.h"
#include "minigames/drag/garage/Kelt_UI_CartItem.h"
#include "minigames/drag/garage/Kelt_UI_Informer.h"
#include "minigames/drag/garage/Kelt_UI_PurchaseItem.h"

#include <fmt/format.h>

#include <algorithm>

// What is his he puts on again.
void Kelt_MainMenuManager::CheckItemPurchased(const Kelt_CartItem& item)
{
    if (!Prefs::Has(item.saveKey))
        return AddItemToCart(item);
    RemoveItemFromCart(item);
    Kelt_Look::Keep(item);
    Prefs::Save();
    Dress();
}

void Kelt_MainMenuManager::Dress() const
{
    if (currentVehicle)
        currentVehicle->Get<Kelt_Look>()->PutOn();
}

void Kelt_MainMenuManager::AddItemToCart(const Kelt_CartItem& item)
{
    std::erase_if(itemsInCart, [&item](const Kelt_CartItem& each) { return each.itemType == item.itemType; });
    itemsInCart.push_back(item);
    UpdateCartItemsList();
}

void Kelt_MainMenuManager::RemoveItemFromCart(const Kelt_CartItem& item)
{
    std::erase_if(itemsInCart, [&item](const Kelt_CartItem& each) { return each.itemType == item.itemType; });
    UpdateCartItemsList();
}

bool Kelt_MainMenuManager::IsInCart(const Kelt_CartItem& item) const
{
    return std::ranges::find(itemsInCart, item.saveKey, &Kelt_CartItem::saveKey) != itemsInCart.end();
}

int32_t Kelt_MainMenuManager::CartSum() const
{
    int32_t sum = 0;
    for (const Kelt_CartItem& item : itemsInCart)
        sum += item.price;
    return sum;
}

void Kelt_MainMenuManager::UpdateCartItemsList() const
{
    cartItemsContent->ForEachChild([](SceneObject& row) { row.Destroy(); });
    for (const Kelt_CartItem& item : itemsInCart)
        cartItemReference->Instantiate(cartItemsContent.Get())->Get<Kelt_UI_CartItem>()->SetItem(item);
    cartPanel->SetActive(!itemsInCart.empty());
    purchaseCartButton->Object().SetActive(CartSum() > 0);
    purchaseCartButton->Object().GetBelow<Label>(true)->SetText(
        fmt::format("{}{}", Texts::GetOrTerm("Purchase For\n$ "), CartSum()));
    for (Kelt_UI_PurchaseItem* button : Find::All<Kelt_UI_PurchaseItem>())
        button->CheckPurchase();
}

void Kelt_MainMenuManager::PurchaseCart()
{
    if (itemsInCart.empty())
        return; // he has pressed twice
    if (Kelt_API::GetMoney() < CartSum())
        return Kelt_UI_Informer::Tell("Not enough money to purchase the cart!");
    Sell(CartSum(), [this] {
        for (const Kelt_CartItem& item : itemsInCart) {
            Prefs::SetInt(item.saveKey, 1);
            Kelt_Look::Keep(item);
        }
    });
    Dress();
    itemsInCart.clear();
    UpdateCartItemsList();
}
