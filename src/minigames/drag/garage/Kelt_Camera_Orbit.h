// Goes round the car on show, by itself until somebody drags the view.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class LookPad;

class Kelt_Camera_Orbit final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> target;
    Ref<LookPad> pad; // over which one drags
    float distance = 7.5f;
    float xSpeed = 150, ySpeed = 100, orbitSpeed = 0.05f;
    float yMinLimit = 10, yMaxLimit = 45; // degrees
    Vec3 offset{0, -0.45f, 0};

protected:
    void OnEnabled() override;
    void OnLateFrame() override;

private:
    float selfOrbitingTimer = 0; // seconds until it turns by itself again
    float x = 0, y = 0, xSmoothed = 0, ySmoothed = 0;
};
