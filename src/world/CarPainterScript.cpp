#include "world/CarPainterScript.h"

#include "engine/core/Members.h"

KIND(Hearthforge::CarPainterScript, Hearthforge::TalkingCharacter) {}
