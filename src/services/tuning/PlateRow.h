// One look of number plates. Whoever presses it has it on all his cars.
#pragma once

#include "engine/core/Component.h"

class Label;
class Picture;

namespace Hearthforge {

class PlateRow final : public Component {
    MEMBERS_BY_NAME

public:
    int32_t PlatesNbr = 0;
    Ref<Picture> PlatesImage;
    Ref<Label> CarPlatetxt; // the player's name
    Ref<SceneObject> SelectedObj, PriceObj;

    void UpdatePrices();
    void BuyPlate();

protected:
    void OnEnabled() override { UpdatePrices(); }
};

}
