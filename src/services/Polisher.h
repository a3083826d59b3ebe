// The machine with which the player polishes a car that is paid for.
#pragma once

#include "services/ContactWork.h"

namespace Hearthforge {

class Polisher final : public ContactWork {
    MEMBERS_BY_NAME

public:
    Polisher() : ContactWork("Car Polishing..", Bar::Empties) {}

protected:
    float Seconds() const override;
    bool IsFor(const CarInfoRandomizer& car) const override;
    void OnDone(CarInfoRandomizer& car) override;
};

}
