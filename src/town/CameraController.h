// Flies a camera through a scene, for whoever builds it: mouse and walking keys, and the left shift key to
// fly faster.
#pragma once

#include "engine/core/Component.h"

class CameraController final : public Component {
    MEMBERS_BY_NAME

public:
    float turnSpeed = 4;
    float moveSpeed = 8; // metres a second
    float speedUpMod = 3;
    float minTurnAngle = -90, maxTurnAngle = 90;

protected:
    void OnFrame() override;

private:
    float rotX = 0;
    bool fastMove = false;
};
