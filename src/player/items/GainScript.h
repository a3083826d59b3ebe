// What is in a bag that the player finds.
#pragma once

#include "engine/core/Component.h"
#include "state/CollactableType.h"

namespace Hearthforge {

class GainScript final : public Component {
    MEMBERS_BY_NAME

public:
    CollactableType type = CollactableType::Money;
    int32_t amount = 0;
};

}
