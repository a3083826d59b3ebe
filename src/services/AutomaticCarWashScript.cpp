#include "services/AutomaticCarWashScript.h"

#include "engine/core/Members.h"

KIND(Hearthforge::AutomaticCarWashScript, Hearthforge::TalkingCharacter) {}
