#include "player/HammerKnock.h"

#include "engine/core/Members.h"

KIND(HammerKnock, Component)
{
    FIELD(visual);
}
