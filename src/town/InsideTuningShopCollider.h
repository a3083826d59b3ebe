// The inside of the tuning garage.
#pragma once

#include "services/JobZone.h"

class InsideTuningShopCollider final : public Hearthforge::JobZone {
    MEMBERS_BY_NAME

protected:
    Hearthforge::ServiceBay* Bay() const override;
    void OnPlayerCame() override;
};
