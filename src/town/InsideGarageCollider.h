// The inside of the repair garage.
#pragma once

#include "engine/core/Component.h"

class InsideGarageCollider final : public Component {
    MEMBERS_BY_NAME
};
