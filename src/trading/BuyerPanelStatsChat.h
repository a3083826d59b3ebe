// The panel in which the player bargains with a buyer.
#pragma once

#include "engine/core/Component.h"

#include <string_view>

class BuyerPanelStatsChat final : public Component {
    MEMBERS_BY_NAME

public:
    static void
    RemoveCarFromGarage(std::string_view carToken); // the id of a car that isn't the player's any more
};
