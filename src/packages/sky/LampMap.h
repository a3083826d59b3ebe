// What the town's lamps throw on the ground at night, as one picture seen from above: any number of lamps
// costs no more than that. The four nearest to the player are real lights besides.
//
// Each object named "Light" is a lamp; a smaller one, by its scale, hangs lower and reaches less far: a
// shop's front is half a street lamp.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class LampMap final : public Component {
    MEMBERS_BY_NAME

public:
    float lampHeight = 4.3f;
    float reach = 17;
    Color color{1, 0.68f, 0.37f, 1};

    static void Renew(); // after a building came with lamps of its own

protected:
    void OnStarted() override;
    void OnDestroyed() override;
};
