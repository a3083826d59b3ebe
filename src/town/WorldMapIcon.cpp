#include "town/WorldMapIcon.h"

#include "engine/core/Members.h"

KIND(WorldMapIcon, Component)
{
    FIELD(iconColor);
    FIELD(label);
    FIELD(pinAngle);
    FIELD(pinLength);
    FIELD(onClick);
}
