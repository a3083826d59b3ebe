// The player's plot around his house.
#pragma once

#include "engine/core/Component.h"

class InsidehomeCollider final : public Component {
    MEMBERS_BY_NAME
};
