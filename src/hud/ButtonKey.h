// Presses a button of the HUD by a key: who walks with keyboard and mouse has no pointer.
#pragma once

#include "engine/core/Component.h"
#include "engine/input/Input.h"

class ButtonKey final : public Component {
    MEMBERS_BY_NAME

public:
    Key key = Key::None;
    Ref<SceneObject> cap; // tells which

protected:
    void OnStarted() override;
    void OnFrame() override;
};
