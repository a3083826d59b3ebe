#include "ui/ToggleButtonVisual.h"

#include "engine/core/Members.h"
#include "engine/ui/Picture.h"

KIND(ToggleButtonVisual, Component)
{
    FIELD(OnSprite);
    FIELD(OnColor);
    FIELD(OffSprite);
    FIELD(OffColor);
    OPERATION(SetOn);
}

void ToggleButtonVisual::SetOn(bool on)
{
    if (const auto image = Get<Picture>()) {
        image->SetSprite(on ? OnSprite : OffSprite);
        image->SetColor(on ? OnColor : OffColor);
    }
}
