// A steering wheel on the screen: fingers turn it, and it runs back when they let go.
#pragma once

#include "engine/ui/PointerReceiver.h"

class DrivingWheel final : public PointerReceiver {
    MEMBERS_BY_NAME

public:
    float mostDegrees = 130; // to either side

protected:
    void OnFrame() override;
    void OnPressed(const Pointer& pointer) override;
    void OnReleased(const Pointer& /*pointer*/) override { isHeld = false; }
    void OnDisabled() override;
    bool WantsDrags() const override { return true; }

private:
    float AngleOf(const Vec2& pixels) const; // around its middle, clockwise

    int64_t finger = 0;
    bool isHeld = false;
    float heldAt = 0;
    float turned = 0; // degrees, clockwise
};
