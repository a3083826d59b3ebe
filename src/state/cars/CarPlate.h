// A car's number plate.
#pragma once

#include "engine/core/Component.h"
#include "engine/prefs/Stored.h"

class Label;
class MeshRenderer;

namespace Hearthforge {

class CarPlate final : public Component {
    MEMBERS_BY_NAME

public:
    static constexpr Stored<int32_t> Style{"CarPlate"}; // of all the player's cars, once he has chosen one

    Ref<Label> CarPlatetxt;
    Ref<MeshRenderer> Board;

    void ChangePlateName(); // to the player's, once he has chosen one

protected:
    void OnStarted() override { ChangePlateName(); }
};

}
