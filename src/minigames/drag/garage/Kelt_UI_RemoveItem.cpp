#include "minigames/drag/garage/Kelt_UI_RemoveItem.h"

#include "engine/core/Members.h"
#include "engine/ui/Button.h"
#include "minigames/drag/garage/Kelt_MainMenuManager.h"

KIND(Kelt_UI_RemoveItem, Component) {}

void Kelt_UI_RemoveItem::OnCreated()
{
    Get<Button>()->onClick.Add(this, [this] { Kelt_MainMenuManager::instance->RemoveItemFromCart(item); });
}
