// The game's clock.
#pragma once

#include "engine/core/Component.h"

class DayNightManager final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<DayNightManager> Instance;

    float time = 0; // seconds since midnight
    int32_t day = 0;

protected:
    void OnCreated() override;
};
