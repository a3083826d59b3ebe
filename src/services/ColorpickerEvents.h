// Lets a colour wheel paint one kind of thing on the car that stands in the paint shop or the tuning garage.
//
// The car only tries the colour on; whoever sells it calls SaveColor.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/core/ValueTypes.h"

class ColorWheel;

namespace Hearthforge {

enum class PickerType : int32_t { BodyColor, WheelColor, WindowsColor, StickerColor, NeonColor };

class ColorpickerEvents final : public Component {
    MEMBERS_BY_NAME

public:
    PickerType PickerTypeSelect = PickerType::BodyColor;
    Ref<ColorWheel> picker;
    Event<> onColorChanged; // on the car

    void OnWheelTurned();
    void SaveColor(); // in the car's record, if it was changed

protected:
    void OnEnabled() override;

private:
    bool colorModified = false;
};

}

ENUM_NAMES(Hearthforge::PickerType, {"BodyColor", Hearthforge::PickerType::BodyColor},
           {"WheelColor", Hearthforge::PickerType::WheelColor},
           {"WindowsColor", Hearthforge::PickerType::WindowsColor},
           {"StickerColor", Hearthforge::PickerType::StickerColor},
           {"NeonColor", Hearthforge::PickerType::NeonColor});
