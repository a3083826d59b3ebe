// The inside of the automatic wash.
#pragma once

#include "engine/core/Component.h"

class InsideAutomaticWasherCollider final : public Component {
    MEMBERS_BY_NAME
};
