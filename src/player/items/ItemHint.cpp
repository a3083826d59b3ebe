#include "player/items/ItemHint.h"

#include "engine/text/Texts.h"
#include "player/items/BoxScript.h"
#include "player/items/ItemScript.h"
#include "state/AdvancedGameManager.h"
#include "world/DayNightManager.h"

#include <fmt/format.h>

namespace Hearthforge {

static std::string Bedtime()
{
    const DayNightManager* clock = DayNightManager::Instance.Get();
    if (!clock || clock->isDark)
        return "";
    if (clock->IsHeld())
        return Texts::GetOrTerm("After today's task");
    const int minutes = int(clock->sunSetHour * 60);
    return Texts::Fill(Texts::GetOrTerm("From {0}"), fmt::format("{:02}:{:02}", minutes / 60, minutes % 60));
}

std::string HintFor(const ItemScript& item)
{
    if (item.itemType == ItemType::Bed)
        return Bedtime();
    if (BoxScript::IsCarried(item))
        return Texts::GetOrTerm("Throw it");
    if (item.itemType == ItemType::Trash || item.itemType == ItemType::ItemToMaintain)
        return Texts::GetOrTerm(AdvancedGameManager::IsTouchPlay() ? "Hold the button" : "Hold the key");
    if (item.itemType == ItemType::Car)
        if (const ItemScript* seller = ItemScript::SellerOf(item.Object()))
            return Texts::Fill(Texts::GetOrTerm("{0} sells it"), seller->Name());
    return "";
}

}
