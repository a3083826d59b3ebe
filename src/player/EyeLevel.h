// Carries the player's eyes evenly over kerbs and stairs, which his feet take at once.
#pragma once

#include "engine/core/Component.h"

class CharacterMover;

namespace Hearthforge {

class EyeLevel final : public Component {
    MEMBERS_BY_NAME

public:
    float height = 1.6f;
    float secondsToFollow = 0.09f;

protected:
    void OnStarted() override;
    void OnLateFrame() override;

private:
    Ref<CharacterMover> feet; // above this object
    float lastHeight = 0;
    float behind = 0; // how far the eyes are below or above their place
};

}
