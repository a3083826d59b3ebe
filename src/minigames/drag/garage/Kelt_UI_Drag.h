// A part of the screen over which one drags the drag garage's view.
#pragma once

#include "engine/ui/PointerReceiver.h"

class Kelt_UI_Drag final : public PointerReceiver {
    MEMBERS_BY_NAME

public:
    static Vec2 dragInput; // of all such parts, until the camera has taken it

    static void ResetInputs() { dragInput = Vec2(0); }

protected:
    void OnEnabled() override { ResetInputs(); }
    void OnDisabled() override { ResetInputs(); }
    void OnDragged(const Pointer& pointer) override;
    bool WantsDrags() const override { return true; }
};
