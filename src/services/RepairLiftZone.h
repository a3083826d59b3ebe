// Around a lift: whoever stands here sees how the repair goes on.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class LiftStationSpot;

class RepairLiftZone final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<LiftStationSpot> lift;
};

}
