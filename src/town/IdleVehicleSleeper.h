// Lets a car that stands still far from the camera cost nothing, until somebody comes near or takes it over.
//
// It only holds the body and the controller; CarParkedMode switches off all the rest. A parked car is held
// already.
#pragma once

#include "engine/core/Component.h"

class Body;
class CarController;

class IdleVehicleSleeper final : public Component {
    MEMBERS_BY_NAME

public:
    float sleepDistance = 150, wakeDistance = 120; // metres

    bool IsAsleep() const { return asleep; }

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnDisabled() override { Wake(); }

private:
    void Sleep();
    void Wake();

    Ref<CarController> car;
    Ref<Body> body;
    bool asleep = false;
    bool carWasEnabled = false;
    double nextCheck = 0;
};
