#include "player/furniture/EquipmentScript.h"

#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "player/furniture/InventoryManager.h"
#include "player/furniture/PhysicalEquipmentDetails.h"
#include "state/EconomyService.h"
#include "ui/Utils.h"

#include <fmt/format.h>

KIND(Hearthforge::EquipmentScript, Component)
{
    FIELD(ImageSpriteInventory);
    FIELD(ImageSpriteCoin);
    FIELD(Text_Money);
    FIELD(Text_Experience);
    FIELD(Text_Name);
    FIELD(Image);
    FIELD(Image_Money);
    FIELD(Image_Experience);
    OPERATION(Interact);
}

namespace Hearthforge {

static bool IsInventoryOpen()
{
    return InventoryManager::Instance && InventoryManager::Instance->inventoryMode ==
                                             InventoryManager::InventoryMode::PlayerInventoryIsOpen;
}

void EquipmentScript::AssignDetails(PhysicalEquipmentDetails& details)
{
    EquipmentDetail = &details;
    Refresh();
}

void EquipmentScript::Activate()
{
    CurrentInStorage = Prefs::GetInt(EquipmentDetail->Name);
    if (CurrentInStorage > 0)
        Object().SetActive(true);
}

void EquipmentScript::Store(int32_t count)
{
    Prefs::SetInt(EquipmentDetail->Name, count);
    Prefs::Save();
    CurrentInStorage = count;
}

void EquipmentScript::Refresh()
{
    if (!EquipmentDetail)
        return;
    CurrentInStorage = Prefs::GetInt(EquipmentDetail->Name);
    const bool isInventory = IsInventoryOpen();
    Text_Name->SetTerm(EquipmentDetail->Name);
    Image->SetSprite(EquipmentDetail->ImageSprite);
    Image_Money->SetSprite(isInventory ? ImageSpriteInventory : ImageSpriteCoin);
    Text_Money->SetText(isInventory ? Texts::GetOrTerm("Use")
                                    : Utils::FormatPrice(EquipmentDetail->Price, false));
    const bool teaches = !isInventory && !EconomyService::IsV2();
    Text_Experience->SetText(teaches ? fmt::to_string(InventoryManager::ExperienceFor(*EquipmentDetail))
                             : isInventory && CurrentInStorage > 1 ? fmt::format("x{}", CurrentInStorage)
                                                                   : "");
    Image_Experience->Object().SetActive(teaches);
    Object().SetActive(!isInventory || CurrentInStorage > 0);
}

void EquipmentScript::Interact()
{
    if (IsInventoryOpen())
        InventoryManager::Instance->Use(*this);
    else if (InventoryManager::Instance)
        InventoryManager::Instance->Buy(*this);
}

}
