// Draws a line around a thing that the player aims at.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class ObjectOutline final : public Component {
    MEMBERS_BY_NAME

public:
    Color color{1, 1, 1, 1};
    bool Highlighted = false;
};
