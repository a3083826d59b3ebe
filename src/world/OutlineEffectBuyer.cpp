#include "world/OutlineEffectBuyer.h"

#include "engine/core/Members.h"

KIND(OutlineEffectBuyer, Component) {}
