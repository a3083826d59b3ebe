// Turns a sign in the world squarely to whoever looks.
#pragma once

#include "engine/core/Component.h"

class Camera;

class BillboardUI final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Camera> targetCamera; // none: the main one

protected:
    void OnLateFrame() override;
};
