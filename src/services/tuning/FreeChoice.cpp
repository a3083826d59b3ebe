#include "services/tuning/FreeChoice.h"

#include "engine/core/Members.h"

KIND(Hearthforge::FreeChoice, Component) {}
