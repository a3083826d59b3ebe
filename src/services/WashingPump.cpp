#include "services/WashingPump.h"

#include "engine/core/Members.h"

KIND(Hearthforge::WashingPump, Component) {}

Ref<Hearthforge::WashingPump> Hearthforge::WashingPump::Held;
