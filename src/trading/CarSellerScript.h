// The person who sells a car at the roadside.
#pragma once

#include "engine/core/Component.h"

#include <string>

namespace Hearthforge {

class CarSellerScript final : public Component {
    MEMBERS_BY_NAME

public:
    std::string Name;
    bool isFemale = false;

    void TurnBack(); // to where he looked before the talk
};

}
