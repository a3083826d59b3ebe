// The text on a number plate.
#pragma once

#include "engine/core/Component.h"

class Label;

namespace Hearthforge {

class CarPlate final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> CarPlatetxt;

    void ChangePlateName(); // to the player's, once he has chosen one

protected:
    void OnStarted() override { ChangePlateName(); }
};

}
