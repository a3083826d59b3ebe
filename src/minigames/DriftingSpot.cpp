#include "minigames/DriftingSpot.h"

#include "engine/core/Members.h"

KIND(DriftingSpot, Component) {}

Ref<DriftingSpot> DriftingSpot::instance;

void DriftingSpot::CheckStatus() {}
