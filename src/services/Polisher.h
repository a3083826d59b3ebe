// The machine with which the player polishes a car that is paid for: its pad circles on the paint at which he
// looks.
#pragma once

#include "engine/core/Math.h"
#include "services/CarSkin.h"
#include "services/ContactWork.h"

namespace Hearthforge {

class Polisher final : public ContactWork {
    MEMBERS_BY_NAME

public:
    Polisher() : ContactWork("Car Polishing..", Bar::Empties) {}

    Ref<SceneObject> machine;      // with the hand that holds it
    Ref<SceneObject> idles, works; // its sounds, in the air and on paint

protected:
    float Seconds() const override;
    bool IsFor(const CarInfoRandomizer& car) const override;
    void OnWorked(float part) override;
    void OnDone(CarInfoRandomizer& car) override;

    void OnCreated() override;
    void OnEnabled() override;
    void OnLateFrame() override;

private:
    std::optional<CarSkin::Hit> PaintAhead();
    Pose PoseOn(const CarSkin::Hit& paint) const;

    Pose rest;      // of the machine
    float turn = 0; // of its circles, in radians
};

}
