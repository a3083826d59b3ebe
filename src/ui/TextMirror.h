// One text shows what another one says.
#pragma once

#include "engine/core/Component.h"

class Label;

class TextMirror final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> source, target;

protected:
    void OnLateFrame() override;
};
