// The bay of the paint shop.
#pragma once

#include "services/ServiceBay.h"

namespace Hearthforge {

class CarPaintTrigger final : public ServiceBay {
    MEMBERS_BY_NAME

public:
    static Ref<CarPaintTrigger> instance;

    Ref<SceneObject> CarGarageSpot;
    Ref<SceneObject> CarExitSpot;
    Ref<SceneObject> PaintCamera;
    Ref<SceneObject> PaintTuningPopup; // the page on which paint is chosen
    Ref<SceneObject> CarPainter;
    Ref<SceneObject> SmokeSteam;

    void StartPainting() {} // the painter has no work yet

    Plan GetPlan() const override
    {
        return {.car = CarGarageSpot,
                .truck = CarExitSpot,
                .worker = CarPainter,
                .besideTruckPlace = {5.5f, 0, 0}};
    }

protected:
    void OnCreated() override { instance = this; }
};

}
