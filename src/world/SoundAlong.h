// Lets a sound come from all along a line, such as surf: its source is always where that is nearest.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <vector>

class SoundAlong final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<Vec3> points; // in the world

protected:
    void OnLateFrame() override;
};
