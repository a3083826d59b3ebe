#include "player/items/GainScript.h"

#include "engine/core/Members.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "state/AdvancedGameManager.h"

KIND(Hearthforge::GainScript, Component)
{
    FIELD(type);
    FIELD(amount);
}

namespace Hearthforge {

static const ItemUse moneyBags(ItemType::MoneyBag, [](ItemScript& item) {
    AdvancedGameManager::Instance->Get(CollactableType::Money, item.Get<GainScript>()->amount,
                                       {"other", "money_bag"});
    item.eventToInvokeWhenInteract.Raise();
    item.Object().Destroy();
});

}
