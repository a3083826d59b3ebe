// The green spot where cars are polished.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class CarDetailingTrigger final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<CarDetailingTrigger> instance;

    Ref<SceneObject> currentCar; // the one that stands here
    Ref<SceneObject> CarPlaceSpot;
    Ref<SceneObject> CarExitSpot;
    Ref<SceneObject> CarDetailer;

protected:
    void OnCreated() override { instance = this; }
};

}
