// Writes on a label what frames cost, twice a second: `./play --cost`.
#pragma once

#include "engine/core/Component.h"

class FrameCost final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnFrame() override;

private:
    int frames = 0;
    double since = 0;
};
