// A button that shows the drag garage's car from a certain side, or lets the camera go round it again.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class Kelt_UI_OrbitCameraSetAngle final : public Component {
    MEMBERS_BY_NAME

public:
    Vec3 desiredAngles{0}; // degrees
    bool orbiting = false;
    float desiredFOV = 45;
    float transitionDuration = 1; // seconds

    void OnClick() const;
};
