// Orders wait while the loading screen is up: what is given needs the town's cars and purse to be there.
#pragma once

#include "engine/core/Component.h"

class OrderGate final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnFrame() override;

private:
    bool wasShown = false;
};
