// The inside of the paint shop.
#pragma once

#include "services/JobZone.h"

class InsidePaintShopCollider final : public Hearthforge::JobZone {
    MEMBERS_BY_NAME

protected:
    Hearthforge::ServiceBay* Bay() const override;
};
