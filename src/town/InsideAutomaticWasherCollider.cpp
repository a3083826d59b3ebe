#include "town/InsideAutomaticWasherCollider.h"

#include "engine/core/Members.h"

KIND(InsideAutomaticWasherCollider, Component) {}
