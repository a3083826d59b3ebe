// Something for engine, brakes or cabin. It is bought as it is, and on the car at once.
#pragma once

#include "engine/core/Component.h"

#include <string>

class Button;
class Label;

namespace Hearthforge {

class UpgradeRow final : public Component {
    MEMBERS_BY_NAME

public:
    std::string sells;  // "engine", "brakes" or "interior"
    int32_t number = 0; // its level, or its place among the things for the cabin
    Ref<Label> Price;
    Ref<SceneObject> PriceObj;
    Ref<SceneObject> SelectedObj; // the car has it
    Ref<SceneObject> UpgradedObj; // the car has something better
    Ref<SceneObject> LaterObj;    // something else comes first
    Ref<Button> BuyBtn;

    void UpdatePrices();
    void Buy();

protected:
    void OnEnabled() override { UpdatePrices(); }
};

}
