// The card of a destination on the map, with the ways to get there.
#pragma once

#include "engine/core/Component.h"

class MinimapOptions final : public Component {
    MEMBERS_BY_NAME

public:
    int32_t currentOption = 0;       // which destination it shows
    Ref<SceneObject> currentBusStop; // where one arrives

    void UpdateUi();
};
