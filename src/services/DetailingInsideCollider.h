// The inside of the detailing garage: whoever has a car to polish gets the machine here, and leaves it here.
#pragma once

#include "services/JobZone.h"

namespace Hearthforge {

class DetailingInsideCollider final : public JobZone {
    MEMBERS_BY_NAME

protected:
    ServiceBay* Bay() const override;
    void OnPlayerCame() override;
    void OnPlayerLeft() override;
};

}
