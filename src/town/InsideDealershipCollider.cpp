#include "town/InsideDealershipCollider.h"

#include "engine/core/Members.h"

KIND(InsideDealershipCollider, Component) {}

Ref<InsideDealershipCollider> InsideDealershipCollider::instance;
