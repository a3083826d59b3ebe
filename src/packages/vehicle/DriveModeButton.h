// Changes the player's car between Normal and Sport; its text shines in Sport.
#pragma once

#include "engine/core/Component.h"

class Label;

class DriveModeButton final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> text;

    void Press();

protected:
    void OnFrame() override;
};
