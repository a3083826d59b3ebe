#include "services/PressureWasher.h"

#include "engine/core/Members.h"

KIND(Hearthforge::PressureWasher, Hearthforge::WashingTool) {}
