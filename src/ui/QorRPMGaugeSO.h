// How one rev counter looks: its pictures, its needle's way, and where its red line begins.
#pragma once

#include "engine/core/ValueTypes.h"
#include "engine/ui/Sprite.h"

struct QorRPMGaugeSO {
    enum class Type : int32_t { NineK, ElevenK };
    enum class GaugeType : int32_t { Circular, Horizontal };

    Type type = Type::NineK;
    GaugeType gaugeType = GaugeType::Circular;
    SpritePtr gaugeSprite, redlineSprite;
    float RPMNeedleMinRotation = 0, RPMNeedleMaxRotation = 180;
    float RPMNeedleDivider = 50;
    float RPMNeedleMinPosition = 0, RPMNeedleMaxPosition = 100;
    float RPMNeedlePositionDivider = 10;
    float minValue = 0.255f;   // of the red line's picture that is always shown
    float stepValue = 0.0744f; // for each 1000 that the car's engine stays below the gauge's end
    Color defaultColor{1, 1, 1, 1};
    Color warningColor{1, 0.5f, 0, 1};
    Color redlineColor{1, 0, 0, 1};
    float maxRPM = 9000;
};

ENUM_NAMES(QorRPMGaugeSO::Type, {"NineK", QorRPMGaugeSO::Type::NineK},
           {"ElevenK", QorRPMGaugeSO::Type::ElevenK});
ENUM_NAMES(QorRPMGaugeSO::GaugeType, {"Circular", QorRPMGaugeSO::GaugeType::Circular},
           {"Horizontal", QorRPMGaugeSO::GaugeType::Horizontal});
