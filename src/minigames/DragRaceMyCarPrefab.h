// A car that the player can take to the drag race.
#pragma once

#include "engine/core/Component.h"

#include <string>

class DragRacePopup;

class DragRaceMyCarPrefab final : public Component {
    MEMBERS_BY_NAME

public:
    std::string carFullIdString; // "car12_7"
    Ref<DragRacePopup> dragRacePopup;

    void OpenVsPopup();
};
