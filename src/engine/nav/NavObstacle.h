// Something that people walk around: a box that cuts into the walkable ground once it has come to rest.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class NavObstacle final : public Component {
    MEMBERS_BY_NAME

public:
    Vec3 center{0};
    Vec3 size{1};
    float moveThreshold = 0.3f; // metres it may be off before it counts as moving
    float secondsToRest = 0.5f;

    void Refresh();                      // after a change of center or size
    Vec3 Before(const Vec3& from) const; // where somebody stops who walks straight at it

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;

private:
    void Carve();

    uint32_t obstacle = 0;
    Vec3 carvedAt{0};
    float carvedYaw = 0;
    Vec3 lastPosition{0};
    float restingFor = 0;
};
