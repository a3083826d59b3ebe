// The inside of the paint shop.
#pragma once

#include "engine/core/Component.h"

class InsidePaintShopCollider final : public Component {
    MEMBERS_BY_NAME
};
