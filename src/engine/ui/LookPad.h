// A part of the screen over which a finger drags the view.
#pragma once

#include "engine/ui/PointerReceiver.h"

class LookPad final : public PointerReceiver {
    MEMBERS_BY_NAME

public:
    // How fast the finger goes right and up in this frame: 1 is 20 pixels a second on a screen 1080 high.
    Vec2 Drag() const;
    bool IsGround() const override { return true; }

protected:
    void OnEnabled() override { isHeld = false; }
    void OnPressed(const Pointer& pointer) override;
    void OnReleased(const Pointer& /*pointer*/) override { isHeld = false; }
    bool WantsDrags() const override { return true; }

private:
    int64_t finger = 0;
    bool isHeld = false;
    int64_t pressedIn = 0; // the frame
};
