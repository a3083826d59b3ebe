// A jet of water that cleans the car which it hits.
#pragma once

#include "services/ContactWork.h"

namespace Hearthforge {

class WaterJet;

class WashingTool : public ContactWork {
    MEMBERS_BY_NAME

public:
    Ref<WaterJet> ParticleObject;

protected:
    WashingTool() : ContactWork("Car Washing..", Bar::Fills) {}

    float Seconds() const override;
    bool IsFor(const CarInfoRandomizer& car) const override;
    void OnWorked(float part) override;
    void OnDone(CarInfoRandomizer& car) override;

    void OnTriggerEntered(Collider& /*visitor*/) override {} // only water counts
    void OnTriggerLeft(Collider& /*visitor*/) override {}
    void OnFrame() override;
};

}
