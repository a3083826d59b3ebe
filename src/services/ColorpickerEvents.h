// Lets a colour wheel paint one kind of thing on the car that stands in the paint shop or the tuning garage.
//
// The car only tries the colour on; whoever sells it saves it.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/ValueTypes.h"
#include "services/tuning/FreeChoice.h"

class ColorWheel;

namespace Hearthforge {

enum class PickerType : int32_t { BodyColor, WheelColor, WindowsColor, StickerColor, NeonColor };

class ColorpickerEvents final : public FreeChoice {
    MEMBERS_BY_NAME

public:
    PickerType PickerTypeSelect = PickerType::BodyColor;
    Ref<ColorWheel> picker;
    Event<> onColorChanged; // on the car

    void OnWheelTurned();
    void SaveColor(); // in the car's record, if it was changed

    bool IsNew() const override { return colorModified; }
    bool TryOn() const override;
    void ShowSaved() override;
    Save WhatIsChosen() const override;

protected:
    void OnEnabled() override { ShowSaved(); }
    void OnDisabled() override { colorModified = false; }

private:
    bool colorModified = false;
};

}

ENUM_NAMES(Hearthforge::PickerType, {"BodyColor", Hearthforge::PickerType::BodyColor},
           {"WheelColor", Hearthforge::PickerType::WheelColor},
           {"WindowsColor", Hearthforge::PickerType::WindowsColor},
           {"StickerColor", Hearthforge::PickerType::StickerColor},
           {"NeonColor", Hearthforge::PickerType::NeonColor});
