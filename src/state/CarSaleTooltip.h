// The board with name and price that stands behind the windscreen of a car on sale.
#pragma once

#include "engine/core/Component.h"

class Label;
class Picture;

namespace Hearthforge {

class CarSaleTooltip final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Picture> board;
    Ref<Label> carNameText, priceText;
};

}
