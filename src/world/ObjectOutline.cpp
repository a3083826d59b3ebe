#include "world/ObjectOutline.h"

#include "engine/core/Members.h"

KIND(ObjectOutline, Component)
{
    FIELD(color);
    FIELD(Highlighted);
}
