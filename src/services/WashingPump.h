// The lance of the wash bay. Whoever has a ticket takes it in his hand, and it sprays until he hangs it up.
#pragma once

#include "services/StationTool.h"
#include "services/WashingTool.h"

namespace Hearthforge {

class WashingPump final : public WashingTool, public StationTool {
    MEMBERS_BY_NAME

public:
    static Ref<WashingPump> Held; // the one in the player's hand

    void Interact(); // takes it or hangs it up
    void ResetToInitialPosition();

protected:
    bool IsFor(const CarInfoRandomizer& car) const override;
    void OnDone(CarInfoRandomizer& car) override;

    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override;
};

}
