// A stick on the screen: it appears under the finger and follows it within its ring.
#pragma once

#include "engine/ui/PointerReceiver.h"

class Rectangle;

class Joystick final : public PointerReceiver {
    MEMBERS_BY_NAME

public:
    Ref<Rectangle> ring; // moved to where the finger comes down; its half width is the stick's whole way
    Ref<Rectangle> knob; // inside the ring

    Vec2 Value() const; // right and up, -1 to 1 within a circle
    bool IsGround() const override { return true; }

protected:
    void OnEnabled() override;
    void OnDisabled() override { LetGo(); }
    void OnPressed(const Pointer& pointer) override;
    void OnReleased(const Pointer& /*pointer*/) override { LetGo(); }
    void OnLateFrame() override;
    bool WantsDrags() const override { return true; }

private:
    void TakeWaitingThumb();
    void LetGo();

    int64_t finger = 0;
    bool isHeld = false;
    Vec2 center{0}; // pixels
    Vec2 restingPlace{0};
};
