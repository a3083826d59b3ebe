/*
 * Registers a talking character that adds no named fields or operations.
 */
#include "world/CarDetailerScript.h"

#include "engine/core/Members.h"

KIND(Hearthforge::CarDetailerScript, Hearthforge::TalkingCharacter) {}
