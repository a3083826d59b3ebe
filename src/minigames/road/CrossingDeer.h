// A deer that crosses the road when the player's car comes near, and is glad if it gets over.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class CrossingDeer final : public Component {
    MEMBERS_BY_NAME

public:
    float way = 13;     // metres ahead of it
    float speed = 4;    // m/s
    float notices = 42; // metres

protected:
    void OnStarted() override;
    void OnFrame() override;

private:
    Vec3 start{0};
    float gone = 0; // metres
    bool isCrossing = false, isOver = false;
};
