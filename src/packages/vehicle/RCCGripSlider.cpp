#include "packages/vehicle/RCCGripSlider.h"

#include "base/Rounding.h"
#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/DrivingStyle.h"
#include "packages/vehicle/RCC_CarPhysics.h"
#include "packages/vehicle/RCC_PhysicsSettings.h"

#include <fmt/format.h>

KIND(RCCExtensions::RCCGripSlider, Component)
{
    FIELD(simulationTextLabel);
    FIELD(driftTextLabel);
    FIELD(text);
    FIELD(slider);
}

namespace RCCExtensions {

static float ToHundredths(float value)
{
    return float(RoundHalfToEven(value * 100)) / 100;
}

float RCCGripSlider::Grip() const
{
    const RCC_PhysicsSettings& settings = RCC_PhysicsSettings::Instance();
    return type == BehaviourType::Drift ? settings.driftGrip : settings.simulationGrip;
}

float* RCCGripSlider::OffsetOfCar() const
{
    const CarController* car = CarController::ActivePlayerCar.Get();
    RCC_CarPhysics* physics = car ? car->Get<RCC_CarPhysics>().Get() : nullptr;
    if (!physics)
        return nullptr;
    return type == BehaviourType::Drift ? &physics->driftGripOffset : &physics->simulationGripOffset;
}

void RCCGripSlider::OnEnabled()
{
    Restart();
}

void RCCGripSlider::OnFrame()
{
    if (type != BehaviourType(DrivingStyle::SelectedIndex()))
        Restart();
}

void RCCGripSlider::Restart()
{
    type = BehaviourType(DrivingStyle::SelectedIndex());
    const float* offset = OffsetOfCar();
    slider->onValueChanged.Clear();
    slider->SetRange(-Grip(), 2 - Grip());
    slider->SetInteractable(offset);
    slider->onValueChanged.Add(this, [this](float value) { OnChange(value); });
    OnChange(offset ? *offset : 0);
}

void RCCGripSlider::OnChange(float value)
{
    const float rounded = ToHundredths(value);
    slider->SetValueSilently(rounded);
    const std::string& label = type == BehaviourType::Drift ? driftTextLabel : simulationTextLabel;
    if (text)
        text->SetText(
            fmt::format("{}: %{}", Texts::GetOrTerm(label), RoundHalfToEven((rounded + Grip()) * 100)));
    if (float* offset = OffsetOfCar())
        *offset = rounded;
}

}
