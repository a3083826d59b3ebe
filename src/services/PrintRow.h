// One print for a car's paint, or none, on the page where paint is chosen.
#pragma once

#include "engine/core/Component.h"

class Label;

namespace Hearthforge {

class BodyPaintManager;

class PrintRow final : public Component {
    MEMBERS_BY_NAME

public:
    int32_t PrintNbr = -1; // none
    Ref<BodyPaintManager> page;
    Ref<SceneObject> SelectedObj, PriceObj; // the price is there until the print is bought
    Ref<Label> priceText;

    void UpdatePrices();
    void ChangeCarPrint();
};

}
