#include "packages/vehicle/RCCSteerSensitivitySlider.h"

#include "base/Rounding.h"
#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/RCC_ModesSettings.h"

#include <fmt/format.h>

#include <algorithm>

KIND(RCCExtensions::RCCSteerSensitivitySlider, Component)
{
    FIELD(textLabel);
    FIELD(text);
    FIELD(slider);
}

void RCCExtensions::RCCSteerSensitivitySlider::OnEnabled()
{
    const RCC_ModesSettings& modes = RCC_ModesSettings::Instance();
    const auto [least, greatest] =
        std::minmax({modes.normalMode.minSteerSensitivity, modes.normalMode.maxSteerSensitivity,
                     modes.sportMode.minSteerSensitivity, modes.sportMode.maxSteerSensitivity});
    most = greatest;
    const CarController* car = CarController::ActivePlayerCar.Get();
    slider->onValueChanged.Clear();
    slider->SetRange(-least, 1 - greatest);
    slider->SetInteractable(car);
    slider->onValueChanged.Add(this, [this](float value) { OnChange(value); });
    const float value = car ? car->steeringOffset : 0;
    slider->SetValueSilently(value);
    OnChange(value);
}

void RCCExtensions::RCCSteerSensitivitySlider::OnChange(float value) const
{
    if (text)
        text->SetText(
            fmt::format("{}: %{}", Texts::GetOrTerm(textLabel), RoundHalfToEven((value + most) * 100)));
    if (CarController* car = CarController::ActivePlayerCar.Get())
        car->steeringOffset = value;
}
