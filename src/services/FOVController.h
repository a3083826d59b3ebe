// Zooms a FreeLookCarCamera with the wheel or two fingers.
#pragma once

#include "engine/core/Component.h"

class FreeLookCarCamera;

class FOVController final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<FreeLookCarCamera> freeLookCamera; // the one beside it, if none is named
    float zoomSensitivity = 50;            // degrees for each unit of the wheel's axis
    float zoomSpeed = 4;                   // of the rest of the way, a second
    float zoomMin = 18, zoomMax = 50;      // degrees
    float zoom = 0;                        // where it goes

protected:
    void OnStarted() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    float Pinch() const; // pixels by which two fingers have come closer
};
