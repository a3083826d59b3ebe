// An element shrinks a little while it is pressed.
#pragma once

#include "engine/ui/PointerReceiver.h"

class PressScale final : public PointerReceiver {
    MEMBERS_BY_NAME

public:
    float pressedScale = 0.93f;
    float speed = 18;

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnDisabled() override;
    void OnPressed(const Pointer& pointer) override;
    void OnReleased(const Pointer& pointer) override;
    void OnPointerLeft(const Pointer& pointer) override;

private:
    Vec3 rest{1};
    bool pressed = false;
};
