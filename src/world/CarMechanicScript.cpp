/*
 * Registers a talking character that adds no named fields or operations.
 */
#include "world/CarMechanicScript.h"

#include "engine/core/Members.h"

KIND(Hearthforge::CarMechanicScript, Hearthforge::TalkingCharacter) {}
