// The inside of the detailing garage.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class DetailingInsideCollider final : public Component {
    MEMBERS_BY_NAME
};

}
