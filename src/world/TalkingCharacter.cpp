#include "world/TalkingCharacter.h"

#include "engine/core/Members.h"

KIND(Hearthforge::TalkingCharacter, Component)
{
    FIELD(Name);
}
