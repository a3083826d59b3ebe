// The filler of a car. Fuel flows while the nozzle is in it; it is paid afterwards.
#pragma once

#include "services/ContactWork.h"

namespace Hearthforge {

class FuelPump;

class RefuellingTrigger final : public ContactWork {
    MEMBERS_BY_NAME

public:
    RefuellingTrigger() : ContactWork("Car Refuelling", Bar::Fills) {}

protected:
    float Seconds() const override;
    bool IsFor(const CarInfoRandomizer& car) const override;
    void OnWorked(float part) override;
    void OnDone(CarInfoRandomizer& car) override;

    void OnTriggerEntered(Collider& visitor) override;
    void OnTriggerLeft(Collider& /*visitor*/) override {} // who hangs the nozzle up ends it
    void OnDisabled() override;

private:
    Ref<FuelPump> currentPump;
};

}
