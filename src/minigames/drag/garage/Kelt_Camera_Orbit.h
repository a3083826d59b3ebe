// Goes round the car on show, by itself until somebody drags the view; or looks at it from where it was told.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <optional>

class Kelt_Camera_Orbit final : public Component {
    MEMBERS_BY_NAME

public:
    bool selfOrbiting = true; // nobody has dragged for a while
    bool orbirting = true;    // else it stays where it is
    Ref<SceneObject> target;
    float distance = 7.5f;
    float xSpeed = 150, ySpeed = 100, orbitSpeed = 0.05f;
    float yMinLimit = 10, yMaxLimit = 45; // degrees
    Vec3 offset{0, -0.45f, 0};

    void SetOrbiting(bool enabledState);
    void ApplyCameraAngleAndFOV(const Vec3& desiredAngles, float desiredFOV, float transitionDuration);
    static float ClampAngle(float angle, float min, float max);

protected:
    void OnEnabled() override;
    void OnLateFrame() override;

private:
    struct Transition {
        Quat from{1, 0, 0, 0}, to{1, 0, 0, 0};
        float fromFOV = 0, toFOV = 0;
        float elapsed = 0, duration = 0; // seconds
    };

    void Turn(const Vec2& drag, float seconds);
    void Move(float seconds);

    std::optional<Transition> transition;
    float selfOrbitingTimer = 0; // seconds until it turns by itself again
    float x = 0, y = 0, xSmoothed = 0, ySmoothed = 0;
};
