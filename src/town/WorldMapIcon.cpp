#include "town/WorldMapIcon.h"

#include "engine/core/Members.h"

KIND(WorldMapIcon, Component)
{
    FIELD(icon);
    FIELD(iconColor);
    FIELD(viewPrefab);
    FIELD(label);
    FIELD(pinAngle);
    FIELD(pinLength);
    FIELD(onClick);
}
