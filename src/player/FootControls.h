// What steers the player on foot: keys and a mouse that belongs to the game, or a stick and a pad on the
// screen.
//
// Escape gives the mouse back, a click into the picture takes it again; while a panel is open that stops the
// player or covers the middle of the screen, the mouse is the panel's.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class FootControls final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> onScreen; // stick, pad and buttons

    static bool IsScreenTaken(); // a panel has the middle of the screen, and the mouse

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDisabled() override;

private:
    void Choose(bool isTouchPlay);
    bool IsMouseNeeded() const; // by a panel

    bool isTouch = false;
    bool isLent = false; // the mouse, to a panel
};

}
