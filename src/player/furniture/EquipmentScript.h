// A piece of furniture in the shop, or in the player's inventory.
#pragma once

#include "engine/core/Component.h"
#include "engine/ui/Sprite.h"

class Label;
class Picture;

namespace Hearthforge {

class PhysicalEquipmentDetails;

class EquipmentScript final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<PhysicalEquipmentDetails> EquipmentDetail; // in the catalogue
    SpritePtr ImageSpriteInventory, ImageSpriteCoin;
    Ref<Label> Text_Money, Text_Experience, Text_Name;
    Ref<Picture> Image, Image_Money, Image_Experience;
    int32_t CurrentInStorage = 0; // bought and not placed

    void AssignDetails(PhysicalEquipmentDetails& details);
    void Activate(); // reads how many there are
    void Refresh();
    void Store(int32_t count);
    void DecreaseItFromInventory() { Store(CurrentInStorage - 1); }
    void Interact(); // buys one, or takes one out

protected:
    void OnEnabled() override { Refresh(); }
};

}
