// A cupboard that the player opens.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class CabinetScript final : public Component {
    MEMBERS_BY_NAME
};

}
