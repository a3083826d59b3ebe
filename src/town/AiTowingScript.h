// The hook of the truck that fetches bought cars: what hangs on it follows like a trailer, without physics.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "packages/vehicle/RollingWheels.h"

namespace Hearthforge {

class AiTowingScript final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> currentCar; // that is to be hooked, or hangs there
    Ref<SceneObject> towPoint;
    float towDistance = 2.5f; // metres from there back to the car's origin
    float hookDistance = 1;   // metres at which it hooks by itself...
    bool autoHook = true;     // ...if it may
    float hookBlendSeconds = 0.6f;
    float liftHeight = 0.2f;
    float liftPitch = 4;      // degrees
    float maxSwingAngle = 40; // degrees between truck and car
    float carBottomOffset =
        -1; // metres of its origin above the ground; below 0: as it stands when it is hooked

    void HookNow();   // if it hasn't yet
    void DetachCar(); // it stays where it is
    bool IsHooked() const { return hooked; }
    Vec3 TargetPosition() const; // of the car's origin, straight behind the truck

protected:
    void OnLateFrame() override;

private:
    Pose TowedPose();

    bool hooked = false;
    Vec3 trailerPivot{0};
    double hookTime = 0;
    Pose hookStart;
    float groundOffset = 0;
    RollingWheels wheels;
};

}
