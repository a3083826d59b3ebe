// The green spot where cars are polished.
#pragma once

#include "services/ServiceBay.h"

namespace Hearthforge {

// Keeps no progress of its own: whether polishing is due is read from the record of currentCar at
// each call.
class CarDetailingTrigger final : public ServiceBay {
    MEMBERS_BY_NAME

public:
    // Null until a bay is created; one created later takes the place of the earlier.
    static Ref<CarDetailingTrigger> instance;

    Ref<SceneObject> CarPlaceSpot;
    Ref<SceneObject> CarExitSpot;
    Ref<SceneObject> CarDetailer;

    void StartDetailing();    // for a control of the bay's
    bool IsPolishDue() const; // paid, and not done

    Plan GetPlan() const override
    {
        // Plan members not named here, such as owner and watch, keep their defaults.
        return {.car = CarPlaceSpot,
                .truck = CarExitSpot,
                .worker = CarDetailer,
                .besideTruckPlace = {5.5f, 0, 0}};
    }

    const char* WhyItStays(const CarInfoRandomizer& car) const override;
    Step LeftToDo() const override;
    SceneObject* PaidAt(std::string_view deed) const override;

protected:
    bool IsOpen() const override { return true; }
    void OnCreated() override { instance = this; }
    void OnCarCame(CarInfoRandomizer& car) override;
};

}
