// The nozzle of the fuel pump.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class FuelPump final : public Component {
    MEMBERS_BY_NAME
};

}
