// A key to a door or a drawer, as it lies about.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class KeyScript final : public Component {
    MEMBERS_BY_NAME

public:
    int32_t KeyID = 0;
    bool isGrabbed = false;
};

}
