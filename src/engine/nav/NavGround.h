// Makes the ground walkable when its scene starts: everything that stands still within a box is baked.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <vector>

class NavGround final : public Component {
    MEMBERS_BY_NAME

public:
    Vec3 size{100, 20, 100};             // about the object
    std::vector<Ref<SceneObject>> roads; // with all below them: crossed, but not walked along

protected:
    void OnStarted() override;
    void OnDestroyed() override;
};
