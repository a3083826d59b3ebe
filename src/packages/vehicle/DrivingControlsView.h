// The pedals on the screen, and beside them what steers: two arrows or a wheel, as the player has chosen.
#pragma once

#include "engine/core/Component.h"

class DrivingControlsView final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> pedals;
    Ref<SceneObject> arrows;
    Ref<SceneObject> wheel;

protected:
    void OnFrame() override;
};
