#include "world/JunkyardOwner.h"

#include "engine/core/Members.h"

KIND(Hearthforge::JunkyardOwner, Hearthforge::TalkingCharacter) {}
