// Around a lift: whoever stands here sees how the repair goes on.
#pragma once

#include "services/JobZone.h"

namespace Hearthforge {

class LiftStationSpot;

class RepairLiftZone final : public JobZone {
    MEMBERS_BY_NAME

public:
    Ref<LiftStationSpot> lift;

protected:
    ServiceBay* Bay() const override;
    void NoteTruck(SceneObject* /*truck*/) override {} // the whole garage does
};

}
