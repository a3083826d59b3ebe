// Drives a car straight on with the pedal on the floor, for as long as it is enabled: for test drives.
#pragma once

#include "engine/core/Component.h"

class Kelt_PermanentThrottleApplier final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};
