#include "town/InsideGarageCollider.h"

#include "engine/core/Members.h"

KIND(InsideGarageCollider, Component) {}
