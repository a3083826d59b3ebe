// Tells when an element is pressed and when it is let go, for what lasts as long as a finger stays.
#pragma once

#include "engine/core/Event.h"
#include "engine/ui/PointerReceiver.h"

class PressEvents final : public PointerReceiver {
    MEMBERS_BY_NAME

public:
    Event<> onPressed;
    Event<> onReleased; // also when the element vanishes under the finger

protected:
    void OnPressed(const Pointer& pointer) override;
    void OnReleased(const Pointer& pointer) override;
    void OnDisabled() override;

private:
    void Release();
    bool isPressed = false;
};
