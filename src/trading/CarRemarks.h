// What people say at the sight of a car: about what the player has done for it, or hasn't.
#pragma once

#include "engine/core/Component.h"

#include <string>
#include <vector>

namespace Hearthforge {
class CarInfoRandomizer;
}

class CarRemarks final : public Component {
    MEMBERS_BY_NAME

public:
    using Terms = std::vector<std::string>;
    Terms washed, repaired, painted, polished, refuelled;
    Terms dirty, damaged, rusty;

    std::string About(const Hearthforge::CarInfoRandomizer& car) const; // a term; empty: nothing
};
