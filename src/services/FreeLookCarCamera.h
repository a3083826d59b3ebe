// Looks at a car from all around. Beside it, FreeLookInput turns it with drags and brings it back to where it
// began, and FOVController zooms.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class FreeLookCarCamera final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<FreeLookCarCamera> instance;

    float distance = 6.2f; // metres
    float height = 0.55f;  // of what it looks at, above the car's wheels
    float aside = 0;       // metres by which the car stands beside the picture's middle
    float yaw = 150, pitch = 9;
    bool staysInside = false; // it comes nearer where a wall is, and then looks wider
    float fieldOfView = 40;   // from its whole distance

    // With these it starts anew each time they are moved, as by the states of an animation: `from` is where
    // it looks from, and `at` what it looks at, on a car of the usual size.
    Ref<SceneObject> from, at;

    void SetCameraTarget(SceneObject* car);
    void ResetTheCamera();
    void Turn(const Vec2& degrees); // to the right, and down

protected:
    void OnCreated() override { instance = this; }
    void OnLateFrame() override;

private:
    void TakePlace();
    Vec3 Middle(const Quat& look) const;
    float FieldFrom(float away) const;
    float RoomBehind(const Vec3& middle, const Vec3& back) const;

    Ref<SceneObject> target;
    Vec3 fromBefore{0}, atBefore{0};
    Vec3 part{0}; // of the target that it looks at
};
