// The second economy's services are closed at night.
#pragma once

#include "engine/core/Component.h"

class NightServicesV2 final : public Component {
    MEMBERS_BY_NAME

public:
    static void Ensure(); // in the scene
    static bool Closed();
};
