// The bay of the automatic wash.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class AutomaticCarWashTrigger final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<AutomaticCarWashTrigger> instance;

    Ref<SceneObject> currentCar; // the one that stands here
    Ref<SceneObject> CarSpot;
    Ref<SceneObject> CarExitSpot;
    Ref<SceneObject> CarAutomaticWashTechnician;
    Ref<SceneObject> SmokeSteam;
    bool useSteam = false;
    Ref<SceneObject> RotativeBrushes; // the gantry
    Ref<SceneObject> CharacterExitSpot;

    void StartAutomaticWash();

protected:
    void OnCreated() override { instance = this; }
};

}
