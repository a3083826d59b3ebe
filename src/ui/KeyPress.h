// A key that presses the button on the same object, while nothing covers it.
#pragma once

#include "engine/core/Component.h"
#include "engine/input/Input.h"

class KeyPress final : public Component {
    MEMBERS_BY_NAME

public:
    Key key = Key::E;

protected:
    void OnFrame() override;

private:
    bool IsUncovered() const;
};
