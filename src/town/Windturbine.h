// Turns what hangs in the wind, each a little differently.
#pragma once

#include "engine/core/Component.h"

class Windturbine final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnStarted() override;
    void OnFrame() override;

private:
    float angle = 0; // degrees
    float speed = 0; // degrees a second
};
