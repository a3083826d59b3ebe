// Carries the player's eyes evenly over kerbs and stairs, which his feet take at once, and lets his knees
// give when he lands.
#pragma once

#include "engine/core/Component.h"

class CharacterMover;

namespace Hearthforge {

class EyeLevel final : public Component {
    MEMBERS_BY_NAME

public:
    float height = 1.6f;
    float stiffness = 18; // 1/s: of the legs

protected:
    void OnStarted() override;
    void OnLateFrame() override;

private:
    Ref<CharacterMover> feet; // above this object
    float lastHeight = 0;
    float offset = 0; // of the eyes from their place
    float speed = 0;  // of the eyes, upwards
};

}
