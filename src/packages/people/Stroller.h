// Somebody who goes his round from place to place, on foot, and takes his time there.
//
// Sent to something that stands in the way, such as a car, he waits beside it and looks at it.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <vector>

class Animator;
class NavAgent;

class Stroller final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<Vec3> places; // in the world
    float secondsThere = 0;

protected:
    void OnStarted() override;
    void OnFrame() override;

private:
    Ref<NavAgent> agent;
    Ref<Animator> body;
    size_t next = 0;
    bool isOnTheWay = false;
    bool isThere = false; // also when others push him aside a little
    float waited = 0;
};
