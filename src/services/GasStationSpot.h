// The place beside the fuel pump: one fills the tank there, and pays the cashier before one drives on.
#pragma once

#include "services/ServiceBay.h"

#include <memory>

struct GameSound;

namespace Hearthforge {

class GasStationSpot final : public ServiceBay {
    MEMBERS_BY_NAME

public:
    static Ref<GasStationSpot> instance;

    Ref<SceneObject> GasStationTutorial; // marks where to pay
    Ref<SceneObject> GasPump;            // the nozzle
    Ref<SceneObject> GasStationLady;     // the cashier
    Ref<SceneObject> CarSpot;
    Ref<SceneObject> CharacterExitSpot;
    std::shared_ptr<GameSound> till;

    SceneObject* NextStep() const;   // what the player needs now: nozzle, car or cashier
    void ShowNextStep();             // it glows
    void ShowPaymentHint(bool show); // where to pay, and the cashier
    void TakePayment();

    SceneObject* PaidAt(std::string_view deed) const override;
    const char* WhyItStays(const CarInfoRandomizer& car) const override;
    Step LeftToDo() const override;

    Plan GetPlan() const override
    {
        return {.car = CarSpot, .owner = CharacterExitSpot, .worker = GasStationLady};
    }

protected:
    bool IsOpen() const override { return true; }
    void OnCarCame(CarInfoRandomizer& car) override;
    void OnCarLeft(CarInfoRandomizer& car) override;
    void OnCreated() override { instance = this; }
};

}
