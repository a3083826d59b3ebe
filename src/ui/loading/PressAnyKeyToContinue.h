// A prompt that appears when the new scene has been read.
#pragma once

#include "engine/core/Component.h"

class Label;

class PressAnyKeyToContinue final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> text;

protected:
    void OnStarted() override;
};
