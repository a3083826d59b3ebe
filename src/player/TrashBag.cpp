#include "player/TrashBag.h"

#include "engine/core/Members.h"

KIND(TrashBag, Component)
{
    FIELD(gripPoint);
}
