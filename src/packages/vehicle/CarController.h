// Drives one car.
#pragma once

#include "engine/core/Component.h"

class CarController final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<CarController> ActivePlayerCar; // none while nobody drives

    float maxEngineRPM = 7000;
};
