// A button's face goes down onto its lip while it is pressed.
#pragma once

#include "engine/ui/PointerReceiver.h"

class Rectangle;

class PressMotion final : public PointerReceiver {
    MEMBERS_BY_NAME

public:
    Ref<Rectangle> face;
    float depth = 5;

protected:
    void OnDisabled() override;
    void OnFrame() override;
    void OnPressed(const Pointer& pointer) override;
    void OnReleased(const Pointer& pointer) override;

private:
    void Show(float newDown);

    bool isPressed = false;
    float down = 0; // 0 to 1
};
