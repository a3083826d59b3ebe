#include "town/AiTowingScript.h"

#include "engine/core/Members.h"

KIND(Hearthforge::AiTowingScript, Component)
{
    FIELD(towPoint);
}
