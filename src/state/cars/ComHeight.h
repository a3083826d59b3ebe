// Raises a car's centre of mass once, by what the chosen driving style wants.
#pragma once

#include "engine/core/Component.h"

class ComHeight final : public Component {
    MEMBERS_BY_NAME

public:
    void ApplyComY();

private:
    bool comHeightApplied = false;
};
