// The inside of the repair garage; each lift has a zone of its own for its job.
#pragma once

#include "services/JobZone.h"

class InsideGarageCollider final : public Hearthforge::JobZone {
    MEMBERS_BY_NAME

protected:
    Hearthforge::ServiceBay* Bay() const override { return nullptr; }
    void NoteTruck(SceneObject* truck) override;
};
