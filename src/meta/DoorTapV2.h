// Hears the taps of a newcomer who looks for his office's door.
#pragma once

#include "engine/ui/PointerReceiver.h"

class DoorTapV2 final : public PointerReceiver {
    MEMBERS_BY_NAME

protected:
    void OnClicked(const Pointer& pointer) override;
};
