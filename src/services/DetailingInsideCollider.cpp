#include "services/DetailingInsideCollider.h"

#include "engine/core/Members.h"

KIND(Hearthforge::DetailingInsideCollider, Component) {}
