// Tells a car's engine sound how hard the engine works: by the pedal, and by revs that leap up without it.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class CarController;
class CarSound;

namespace RCCExtensions {

class RCC_RES_Audio final : public Component {
    MEMBERS_BY_NAME

public:
    float RPMDelta = 250; // revs gained in a physics step that count as full load

protected:
    void OnStarted() override;
    void OnPhysicsStep() override;

private:
    Ref<CarController> rcc;
    std::vector<Ref<CarSound>> res;
    float engineLoad = 0;
    float oldEngineRPM = 0;
};

}
