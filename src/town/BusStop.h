// The volume of a bus stop: whoever stops in it is asked where he wants to go.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class BusStop final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> LookAtTarget; // what travellers face when they arrive; none: the nearest place

    static void Arrived(); // the second economy doesn't ask at once where he wants to go next

protected:
    void OnStarted() override;
    void OnFrame() override;
    void OnTriggerEntered(Collider& visitor) override;
    void OnTriggerLeft(Collider& visitor) override;

private:
    bool hasExited = true;
    bool isAwaited = false; // the bus, by the player
    double begunAt = 0, standsSince = 0;
    Vec3 standsAt{0};
};
