// How far the car has come that the player drives and, in the second economy, how full its tank is.
#pragma once

#include "engine/core/Component.h"

class CarController;
class Label;
class Picture;

namespace Hearthforge {
class CarInfoRandomizer;
}

class DashboardOdometer final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> odometerText, odometerUnitText;
    Ref<Picture> fuel;

protected:
    void OnLateFrame() override;

private:
    Ref<CarController> cachedVehicle;
    Ref<Hearthforge::CarInfoRandomizer> cachedInfo; // its
};
