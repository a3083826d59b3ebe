// A drawer that the player pulls out.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class DrawerScript final : public Component {
    MEMBERS_BY_NAME
};

}
