#include "town/InsideTuningShopCollider.h"

#include "engine/core/Members.h"

KIND(InsideTuningShopCollider, Component) {}
