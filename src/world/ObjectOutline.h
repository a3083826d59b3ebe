// Marks the thing that the player aims at.
#pragma once

#include "engine/core/Component.h"
#include "world/EdgeGlow.h"

class ObjectOutline final : public Component {
    MEMBERS_BY_NAME

public:
    Color color{1, 1, 1, 1};
    bool Highlighted = false;

protected:
    void OnFrame() override;

private:
    EdgeGlow glow;
    bool isShown = false;
};
