// What the player does with furniture that stands somewhere already: he repairs it, or takes it back.
#include "engine/core/SceneObject.h"
#include "hud/GameCanvas.h"
#include "player/FPSHandRotator.h"
#include "player/HeroPlayerScript.h"
#include "player/furniture/InventoryManager.h"
#include "player/furniture/PhysicalEquipmentDetails.h"
#include "player/tasks/TaskManager.h"
#include "state/AdvancedGameManager.h"
#include "state/AudioManager.h"
#include "state/Till.h"

#include <algorithm>

namespace Hearthforge {

void HeroPlayerScript::LookAtFurniture(PhysicalEquipmentDetails* furniture)
{
    GameCanvas& hud = *GameCanvas::Instance;
    if (!furniture)
        hud.Hide_GrabbingHint();
    else if (GrableObject != furniture)
        hud.Show_GrabbingHint();
    GrableObject = furniture;
    if (furniture && furniture->Health < furniture->TotalHealth)
        hud.Show_RepareHint();
    else
        hud.Hide_RepareHint();
}

void HeroPlayerScript::ReadFurnitureKeys()
{
    const AdvancedGameManager& game = *AdvancedGameManager::Instance;
    if (Input::WentDown(game.GrabbingKey))
        GrabBack();
    else if (Input::WentUp(game.RepairingKey) && GrableObject->Health < GrableObject->TotalHealth)
        Repair();
}

std::optional<int32_t> HeroPlayerScript::RepairPrice() const
{
    const std::vector<Ref<PhysicalEquipmentDetails>>& catalogue = InventoryManager::Instance->Equipments;
    const auto entry = std::ranges::find_if(catalogue, [this](const auto& listed) {
        return listed && GrableObject && listed->Name == GrableObject->Name;
    });
    return entry == catalogue.end() ? std::nullopt : std::optional((*entry)->RepairingPrice);
}

void HeroPlayerScript::Repair()
{
    PhysicalEquipmentDetails* furniture = GrableObject.Get();
    FPSHandRotator* hand = FPSHandRotator::Instance.Get();
    if (!furniture || !hand)
        return;
    GameCanvas& hud = *GameCanvas::Instance;
    if (AdvancedGameManager::IsTouchPlay() && hand->Current_HandType != Hand_Type::Repair) {
        hand->Switch_Hand(
            Hand_Type::Repair); // by itself, as for other work: not everybody has a bag to take it from
        hand->StartRoutine(hand->Switch_Hand_InTime(Hand_Type::Free, 1.5f));
    }
    if (hand->Current_HandType != Hand_Type::Repair)
        return hud.Show_Warning_Not("Repair Needed!", false);
    const std::optional<int32_t> price = RepairPrice();
    if (!price)
        return;
    if (!Till::Sell(Coins(*price), {"furniture", "furniture_repair"}, [&] { furniture->Fix(); }))
        return;
    hand->AnimateHand(InteractionType::Repair);
    hud.Hide_RepareHint();
}

void HeroPlayerScript::GrabBack()
{
    if (PhysicalEquipmentDetails* furniture = GrableObject.Get())
        GrabTheItemBackToInventory(*furniture);
    GameCanvas::Instance->Hide_GrabbingHint();
}

void HeroPlayerScript::GrabTheItemBackToInventory(PhysicalEquipmentDetails& furniture)
{
    if (AudioManager::Instance)
        AudioManager::Instance->Play_Item_Grab();
    const char* type = furniture.TypeName();
    InventoryManager::Instance->TakeBack(furniture.Object());
    if (TaskManager::Instance)
        TaskManager::Instance->ReverseCheckTask(type);
}

}
