// Starts the game from its first scene.
#pragma once

#include "engine/core/Component.h"

class QorInit final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnStarted() override;
};
