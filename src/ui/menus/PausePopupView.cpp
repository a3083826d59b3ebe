#include "ui/menus/PausePopupView.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "packages/vehicle/DriverHands.h"
#include "startup/QorPlayerPref.h"

KIND(PausePopupView, Component)
{
    FIELD(CheckMarkArrowControl);
    FIELD(CheckMarkSteeringControl);
    FIELD(CheckMarkGyroControl);
    FIELD(CheckGraphicLow);
    FIELD(CheckGraphicMedium);
    FIELD(CheckGraphicHigh);
    FIELD(UnitsTxt);
    FIELD(GearTxt);
    FIELD(FpsTxt);
    FIELD(SliderSensitivity);
    FIELD(TrafficTxt);
    FIELD(BtnContinue);
    FIELD(restartText);
    FIELD(toTown);
    FIELD(ofTown);
    FIELD(PostProcessTxt);
    FIELD(AntialisingTxt);
    FIELD(GradualGasTxt);
    FIELD(GradualBrakeTxt);
    FIELD(FullScreenTxt);
    FIELD(fullScreen);
}

void PausePopupView::OnCreated()
{
    if (SliderSensitivity)
        SliderSensitivity->onValueChanged.Add(this, [](float value) {
            DriverHands::settings.sensitivity = value;
            QorPlayerPref::Sensitivity.Set(value);
        });
}
