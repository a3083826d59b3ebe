// The bay of the paint shop.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class CarPaintTrigger final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<CarPaintTrigger> instance;

    Ref<SceneObject> currentCar; // the one that stands here
    Ref<SceneObject> CarGarageSpot;
    Ref<SceneObject> CarExitSpot;
    Ref<SceneObject> PaintCamera;
    Ref<SceneObject> PaintTuningPopup; // the page on which paint is chosen
    Ref<SceneObject> CarPainter;
    Ref<SceneObject> SmokeSteam;

    void StartPainting() {} // the painter has no work yet

protected:
    void OnCreated() override { instance = this; }
};

}
