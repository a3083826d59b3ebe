// A key that presses the button on the same object, while nothing covers it.
#pragma once

#include "engine/core/Component.h"
#include "engine/input/Input.h"

class KeyPress final : public Component {
    MEMBERS_BY_NAME

public:
    Key key = Key::E;

    // This frame's press of the key, unless something lies over the object or has had it.
    static bool TakeFor(const SceneObject& object, Key key);

protected:
    void OnFrame() override;
};
