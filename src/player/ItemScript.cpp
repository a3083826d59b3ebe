#include "player/ItemScript.h"

#include "engine/core/Members.h"

KIND(Hearthforge::ItemScript, Component)
{
    FIELD(itemType);
    FIELD(interactionType);
}
