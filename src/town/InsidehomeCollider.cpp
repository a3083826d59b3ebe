#include "town/InsidehomeCollider.h"

#include "engine/core/Members.h"

KIND(InsidehomeCollider, Component)
{
    FIELD(HomeHudElement);
}

Ref<InsidehomeCollider> InsidehomeCollider::instance;
