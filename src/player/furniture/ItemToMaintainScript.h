// A piece of work about the yard, or a piece of litter: what is remembered of it.
#pragma once

#include "engine/core/Component.h"

#include <string>

class ItemToMaintainScript final : public Component {
    MEMBERS_BY_NAME

public:
    float durationForMaintain = 0; // in quarters of a second
    std::string PlayerPrefKey;     // there once it is cleaned
    bool isTutorialCount = false;  // belongs to the yard that a newcomer cleans
};
