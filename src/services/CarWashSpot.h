// The bay where cars are washed by hand: first one pays at its machine, then one takes the lance.
#pragma once

#include "services/ServiceBay.h"

namespace Hearthforge {

class CarWashSpot final : public ServiceBay {
    MEMBERS_BY_NAME

public:
    static Ref<CarWashSpot> instance;

    Ref<SceneObject> TonomatCarWash; // the machine that takes the money
    Ref<SceneObject> FurtunSpalat;   // the lance

    SceneObject* NextStep() const; // what the player needs now: machine, lance or car
    void ShowNextStep();           // it glows
    SceneObject* PaidAt(std::string_view deed) const override;
    Step LeftToDo() const override;

protected:
    bool IsOpen() const override { return true; }
    void OnCarCame(CarInfoRandomizer& car) override;
    void OnCarLeft(CarInfoRandomizer& /*car*/) override { ShowNextStep(); }
    void OnCreated() override { instance = this; }
};

}
