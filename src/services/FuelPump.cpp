#include "services/FuelPump.h"

#include "engine/core/Members.h"

KIND(Hearthforge::FuelPump, Component) {}
