// The lance of the wash bay.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class WashingPump final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<WashingPump> Held; // the one in the player's hand
};

}
