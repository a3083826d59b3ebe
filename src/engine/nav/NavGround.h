// Makes the ground walkable when its scene starts: everything that stands still within a box is baked.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class NavGround final : public Component {
    MEMBERS_BY_NAME

public:
    Vec3 size{100, 20, 100}; // about the object

protected:
    void OnStarted() override;
    void OnDestroyed() override;
};
