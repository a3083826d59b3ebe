// The button by which the player fastens his belt. He takes it off when he gets out.
#pragma once

#include "engine/core/Component.h"

class SeatBelt final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> button;

    void Fasten();

protected:
    void OnFrame() override;
    void OnDisabled() override;

private:
    bool hasLearnt = false; // until then the button calls whoever was warned
};
