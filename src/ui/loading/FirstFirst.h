// The boot scene's only work: on to the scene that starts the game.
#pragma once

#include "engine/core/Component.h"

class FirstFirst final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnStarted() override;
};
