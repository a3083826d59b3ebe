// What drives on the screen, as the player has chosen: pedals with two arrows or a wheel, or one stick for
// all. Who drives with keys sees which.
#pragma once

#include "engine/core/Component.h"

class Button;
class Joystick;

class DrivingControlsView final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> pedals;
    Ref<SceneObject> arrows;
    Ref<SceneObject> wheel;
    Ref<Joystick> stick;
    Ref<SceneObject> keys;
    Ref<SceneObject> boost; // of cars with nitrous
    Ref<Button> exit;       // only from a car that stands, or nearly so

protected:
    void OnFrame() override;
};
