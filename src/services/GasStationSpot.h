// The place beside the fuel pump.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class GasStationSpot final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<GasStationSpot> instance;

    Ref<SceneObject> currentCar;         // the one that stands here
    Ref<SceneObject> GasStationTutorial; // marks where to pay
    Ref<SceneObject> GasPump;            // the nozzle
    Ref<SceneObject> GasStationLady;     // the cashier
    Ref<SceneObject> CarSpot;
    Ref<SceneObject> CharacterExitSpot;

    void ShowPaymentHint(bool show); // where to pay, and the cashier

protected:
    void OnCreated() override { instance = this; }
};

}
