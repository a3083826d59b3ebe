// One part on a page of the tuning garage, or none of them.
#pragma once

#include "engine/core/Component.h"

class Label;
class Picture;

namespace Hearthforge {

class PartShop;

class PartRow final : public Component {
    MEMBERS_BY_NAME

public:
    int32_t PartNbr = -1; // none
    Ref<PartShop> page;
    Ref<Picture> PartImage;
    Ref<SceneObject> noPart;      // in place of the picture
    Ref<SceneObject> SelectedObj; // the car has it
    Ref<SceneObject> PriceObj, CoinObj;
    Ref<Label> Price;
    Ref<SceneObject> frame; // round what the car wears now

    void UpdatePrices();
    void ChangeCarPart();
    void BuyCarPart(); // at once
};

}
