// How high the car in the tuning garage stands, and how its wheels lean.
#pragma once

#include "engine/core/Event.h"
#include "services/tuning/FreeChoice.h"

#include <array>

class Label;
class Slider;

namespace Hearthforge {

class SuspensionPage final : public FreeChoice {
    MEMBERS_BY_NAME

public:
    Ref<Slider> MainSliderFront, MainSliderRear;     // travel in metres
    Ref<Slider> SliderCamberFront, SliderCamberRear; // degrees
    Ref<Label> frontText, rearText, camberFrontText, camberRearText;
    float DefaultMainSlider = 0.15f; // until something is saved
    Event<> onChanged;

    void OnSliderMoved();

    bool IsNew() const override { return SuspensionChangedOnCar; }
    bool TryOn() const override;
    void ShowSaved() override;
    Save WhatIsChosen() const override;

protected:
    void OnEnabled() override { ShowSaved(); }

private:
    void Write() const;

    bool SuspensionChangedOnCar = false;
};

}
