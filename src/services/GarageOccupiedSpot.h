// Clears the bay of a car that was left in it.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class GarageOccupiedSpot final : public Component {
    MEMBERS_BY_NAME
};

}
