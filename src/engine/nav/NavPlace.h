// Where one of several templates stands at a time, and brings its piece of the walkable ground: that is baked
// for each of them.
#pragma once

#include "engine/core/Component.h"

#include <string>
#include <vector>

class NavPlace final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<std::string> templates; // by path; each has a NavPiece
};
