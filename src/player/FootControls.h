// What steers the player on foot: keys and a mouse that belongs to the game, or a stick and a pad on the
// screen.
//
// Escape gives the mouse back, a click into the picture takes it again; a panel in the middle of the screen
// has it while it is open.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class FootControls final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> onScreen; // stick, pad and buttons

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    void Choose(bool isTouchPlay);

    bool isTouch = false;
    bool isLent = false; // the mouse, to a panel
};

}
