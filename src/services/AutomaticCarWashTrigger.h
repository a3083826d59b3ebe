// The bay of the automatic wash.
#pragma once

#include "services/ServiceBay.h"

namespace Hearthforge {

class AutomaticCarWashTrigger final : public ServiceBay {
    MEMBERS_BY_NAME

public:
    static Ref<AutomaticCarWashTrigger> instance;

    Ref<SceneObject> CarSpot;
    Ref<SceneObject> CarExitSpot;
    Ref<SceneObject> CarAutomaticWashTechnician;
    Ref<SceneObject> SmokeSteam;
    bool useSteam = false;
    Ref<SceneObject> RotativeBrushes; // the gantry
    Ref<SceneObject> CharacterExitSpot;
    Ref<SceneObject> watch; // in the tunnel, before the car

    void StartAutomaticWash();
    void SetRunning(bool isRunning); // steam and gantry

    Plan GetPlan() const override
    {
        return {.car = CarSpot,
                .owner = CharacterExitSpot,
                .truck = CarExitSpot,
                .worker = CarAutomaticWashTechnician,
                .watch = watch,
                .besideTruckPlace = {5.5f, 0, 0}};
    }
    SceneObject* PaidAt(std::string_view deed) const override;

protected:
    bool IsOpen() const override { return true; }
    void OnCreated() override;
    void OnCarCame(CarInfoRandomizer& car) override;

private:
    void FreezeCar();
};

}
