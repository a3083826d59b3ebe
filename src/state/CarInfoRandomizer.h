// What a car is worth, and in what state it is.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class CarSaleTooltip;

class CarInfoRandomizer final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<CarSaleTooltip> saleTooltip;
    Ref<SceneObject> PathArrow;
};

}
