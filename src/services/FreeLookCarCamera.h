// Looks at a car from all around: dragging turns it, and it comes back to where it began.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/Routine.h"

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

    void SetCameraTarget(SceneObject* car);
    void ResetTheCamera();

protected:
    void OnCreated() override;
    void OnLateFrame() override;

private:
    Routine Return();
    float FieldFrom(float away) const;
    float RoomBehind(const Vec3& middle, const Vec3& back) const;

    Ref<SceneObject> target;
    float firstYaw = 0, firstPitch = 0;
};
