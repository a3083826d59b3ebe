// The talk with somebody who buys one of the player's cars.
#pragma once

#include "engine/core/Component.h"

#include <string_view>

class BuyerPanelStatsChat final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> currentBuyer;

    void OpenBargain();
    static void RemoveCarFromGarage(std::string_view carToken); // by its id: it isn't the player's any more
};
