// Somebody who comes for one of the player's cars.
#pragma once

#include "engine/core/Component.h"

class BuyerController final : public Component {
    MEMBERS_BY_NAME

public:
    void ForceSendHome();
};
