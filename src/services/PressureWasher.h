// The player's own pressure washer: it needs no ticket.
#pragma once

#include "services/WashingTool.h"

namespace Hearthforge {

class PressureWasher final : public WashingTool {
    MEMBERS_BY_NAME
};

}
