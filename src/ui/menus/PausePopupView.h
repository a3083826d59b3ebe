// What the pause popup shows of the settings.
#pragma once

#include "engine/core/Component.h"

class Label;
class Slider;

class PausePopupView final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> CheckMarkArrowControl, CheckMarkSteeringControl, CheckMarkGyroControl, CheckGraphicLow,
        CheckGraphicMedium, CheckGraphicHigh;
    Ref<Label> UnitsTxt, GearTxt, FpsTxt;
    Ref<Slider> SliderSensitivity;
    Ref<Label> TrafficTxt;
    Ref<SceneObject> BtnContinue;
    Ref<Label> restartText;
    Ref<SceneObject> toTown, ofTown; // the way out of other scenes, and what only the town has
    Ref<Label> PostProcessTxt, AntialisingTxt, GradualGasTxt, GradualBrakeTxt, FullScreenTxt;
    Ref<SceneObject> fullScreen; // the setting, which a phone doesn't have

protected:
    void OnCreated() override;
};
