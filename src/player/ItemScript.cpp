#include "player/ItemScript.h"

#include "engine/core/Members.h"

KIND(Hearthforge::ItemScript, Component)
{
    FIELD(Name);
    FIELD(itemType);
    FIELD(interactionType);
}
