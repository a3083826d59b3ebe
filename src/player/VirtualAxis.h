// An input axis with a name and a value that code sets.
#pragma once

#include <string>
#include <utility>

namespace Hearthforge {

struct VirtualAxis {
    explicit VirtualAxis(std::string name) : Name(std::move(name)) {}

    std::string Name;
    float Value = 0;
};

}
