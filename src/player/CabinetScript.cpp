#include "player/CabinetScript.h"

#include "engine/core/Members.h"

KIND(Hearthforge::CabinetScript, Component) {}
