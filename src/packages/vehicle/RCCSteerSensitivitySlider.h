// How far the wheels of the player's car turn when he steers.
#pragma once

#include "engine/core/Component.h"

#include <string>

class Label;
class Slider;

namespace RCCExtensions {

class RCCSteerSensitivitySlider final : public Component {
    MEMBERS_BY_NAME

public:
    std::string textLabel = "Sensitivity";
    Ref<Label> text;
    Ref<Slider> slider;

protected:
    void OnEnabled() override;

private:
    void OnChange(float value) const;

    float most = 0.3f; // of all modes, without the slider
};

}
