// One print for a car's paint, or none, on the page where paint is chosen. A print that the car tries on can
// be bought by itself.
#pragma once

#include "engine/core/Component.h"

class Label;
class Picture;

namespace Hearthforge {

class BodyPaintManager;

class PrintRow final : public Component {
    MEMBERS_BY_NAME

public:
    int32_t PrintNbr = -1; // none
    Ref<BodyPaintManager> page;
    Ref<Picture> PrintImage;
    Ref<SceneObject> noPrint, SelectedObj;
    Ref<SceneObject> PriceObj, buy; // either is there until the print is bought
    Ref<Label> priceText, buyText;

    void UpdatePrices();
    void ChangeCarPrint();
    void BuyCarPrint();
};

}
