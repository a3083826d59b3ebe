// Opens the talk with a buyer, who turns to the player.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <string>

namespace Hearthforge {

class CarBuyerScript final : public Component {
    MEMBERS_BY_NAME

public:
    std::string Name;

    void Talk();
    void StartRotation();
    void Leave();

protected:
    void OnFrame() override;

private:
    bool isRotating = false;
    float rotationTime = 0;
    Quat startRotation{1, 0, 0, 0};
    Quat targetRotation{1, 0, 0, 0};
};

}
