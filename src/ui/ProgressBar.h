// Shows a load's progress as it is.
#pragma once

#include "engine/core/Component.h"

class Label;
class Slider;

class ProgressBar final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> ProgressTxt;
    Ref<Slider> slider;

protected:
    void OnFrame() override;
};
