// The look of a button that switches something on and off.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/ui/Sprite.h"

class ToggleButtonVisual final : public Component {
    MEMBERS_BY_NAME

public:
    SpritePtr OnSprite;
    Color OnColor;
    SpritePtr OffSprite;
    Color OffColor;

    void SetOn(bool on);
};
