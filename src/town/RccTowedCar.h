// A car on the hook: its nose is lifted, and it rolls behind the truck on its rear wheels.
#pragma once

#include "engine/core/Component.h"

class CarController;
class CarTrailer;

namespace Hearthforge {

class RccTowedCar final : public Component {
    MEMBERS_BY_NAME

public:
    struct Hook {
        float heightFromBottom = 0.45f, insetFromFront = 0.15f; // of the car's anchor
        float frontLift = 0.3f;
    };

    // None when the truck can't pull.
    static RccTowedCar* Attach(SceneObject& car, SceneObject& truck, const SceneObject& hookPoint,
                               const Hook& hook);
    void Release();
    bool IsAttached() const;
    // Straight behind the truck, before anything pulls on it.
    void HangBehind(const SceneObject& truck, const SceneObject& hookPoint, const Hook& hook);

protected:
    void OnDestroyed() override { LetGo(); }

private:
    void LetGo();

    bool released = false;
};

}
