// What drives on the screen, as the player has chosen: pedals with two arrows or a wheel, or one stick for
// all.
#pragma once

#include "engine/core/Component.h"

class Joystick;

class DrivingControlsView final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> pedals;
    Ref<SceneObject> arrows;
    Ref<SceneObject> wheel;
    Ref<Joystick> stick;

protected:
    void OnFrame() override;
};
