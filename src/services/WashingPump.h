// The lance of the wash bay.
#pragma once

#include "services/WashingTool.h"

namespace Hearthforge {

class WashingPump final : public WashingTool {
    MEMBERS_BY_NAME

public:
    static Ref<WashingPump> Held; // the one in the player's hand

protected:
    bool IsFor(const CarInfoRandomizer& car) const override;
};

}
