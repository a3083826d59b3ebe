// The inside of the tuning garage.
#pragma once

#include "engine/core/Component.h"

class InsideTuningShopCollider final : public Component {
    MEMBERS_BY_NAME
};
