#include "services/CarPainterSprayer.h"

#include "engine/core/Members.h"

KIND(Hearthforge::CarPainterSprayer, Component)
{
    FIELD(sprayGunTemplate);
    FIELD(home);
}
