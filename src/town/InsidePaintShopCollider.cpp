#include "town/InsidePaintShopCollider.h"

#include "engine/core/Members.h"

KIND(InsidePaintShopCollider, Component) {}
