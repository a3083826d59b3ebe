// A car that the player can drift with.
#pragma once

#include "engine/core/Component.h"

#include <string>

class DriftPopup;

class DriftMyCarPrefab final : public Component {
    MEMBERS_BY_NAME

public:
    std::string carFullIdString; // "car12_7"
    Ref<DriftPopup> driftPopup;

    void GoToDrift();
};
