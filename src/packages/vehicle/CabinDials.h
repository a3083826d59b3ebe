// The steering wheel and the needles in a car's cabin, as the driver sees them.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class CarController;

class CabinDials final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> wheel;
    Ref<SceneObject> speed; // needles, which stand at zero in the model
    Ref<SceneObject> revs;
    float mostSpeed = 240; // km/h at the last mark
    float mostRevs = 8000;

protected:
    void OnStarted() override;
    void OnFrame() override;

private:
    void Turn(Ref<SceneObject> part, const Quat& rest, float degrees) const;

    Ref<CarController> car;
    Quat wheelAtRest{1, 0, 0, 0};
};
