// On a panel from which the player gets to one of his cars or a new building: while he looks at it the panel
// can't be seen or touched, and is there again afterwards, unless he drives off.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Ref.h"

class CarController;

class StepsAside final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnEnabled() override;
    void OnLateFrame() override;

private:
    Ref<CarController> drivenBefore; // as a customer of the tuning garage is in his car
};
