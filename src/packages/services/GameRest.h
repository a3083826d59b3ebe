// On whatever a service puts over the game: as long as it is there, the game rests and its mouse is free.
#pragma once

#include "engine/core/Component.h"

class GameRest final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};
