// Plays the player on foot: he walks somewhere, and uses what he looks at.
#pragma once

#include "engine/core/Math.h"
#include "engine/core/Ref.h"

class NavAgent;
class Play;
class SceneObject;

namespace Hearthforge {
class ItemScript;
}

class Walker {
public:
    explicit Walker(Play& newPlay);

    bool GoTo(const Vec3& place, float nearEnough = 2); // as people go; false: he got stuck
    bool GoTo(const Hearthforge::ItemScript& thing);    // to where one stands to use it
    bool Use(const SceneObject& thing); // steps up to it as far as he has to; false: he can't reach it

private:
    Play& play;
    SceneObject& player;
    Ref<NavAgent> guide; // goes ahead of him
};
