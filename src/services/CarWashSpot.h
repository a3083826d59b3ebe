// The bay where cars are washed by hand.
#pragma once

#include "services/ServiceBay.h"

namespace Hearthforge {

class CarWashSpot final : public ServiceBay {
    MEMBERS_BY_NAME

public:
    static Ref<CarWashSpot> instance;

    Ref<SceneObject> TonomatCarWash; // the machine that takes the money
    Ref<SceneObject> FurtunSpalat;   // the stand of the pump

protected:
    void OnCreated() override { instance = this; }
};

}
