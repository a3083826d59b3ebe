#include "minigames/DragRacingSpot.h"

#include "engine/core/Members.h"

KIND(DragRacingSpot, Component) {}

Ref<DragRacingSpot> DragRacingSpot::instance;

void DragRacingSpot::CheckStatus() {}
