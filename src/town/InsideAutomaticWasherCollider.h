// The inside of the automatic wash.
#pragma once

#include "services/JobZone.h"

class InsideAutomaticWasherCollider final : public Hearthforge::JobZone {
    MEMBERS_BY_NAME

protected:
    Hearthforge::ServiceBay* Bay() const override;
};
