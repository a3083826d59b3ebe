// Lights the road for the player: the car that he drives has its low beams on while it is dark.
#pragma once

#include "engine/core/Component.h"

class CarController;
class DaySky;

class DuskLights final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnEnabled() override;
    void OnFrame() override;

private:
    Ref<DaySky> sky;
    Ref<CarController> car;
    bool wasDark = false;
};
