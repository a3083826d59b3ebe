// The board with name and price on the windscreen of a car on sale.
#pragma once

#include "engine/core/SceneObject.h"

#include <string>

class Label;
class Picture;

namespace Hearthforge {

class CarSaleTooltip final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Picture> board;
    Ref<Label> carNameText, priceText;
    std::string currencySuffix = "$";

    void SetCarName(const std::string& carName);
    void SetPrice(int32_t price); // none for 0
    void Show() { Object().SetActive(true); }
    void Hide() { Object().SetActive(false); }
};

}
