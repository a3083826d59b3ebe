// A place where one car at a time is served: the base of them all. Who deals with every bay, such as the HUD,
// needs to know no more than this.
#pragma once

#include "engine/core/Component.h"

#include <vector>

namespace Hearthforge {

class TimedJob;

class ServiceBay : public Component {
    MEMBERS_BY_NAME

public:
    static std::vector<ServiceBay*> All(); // closed ones too

    // What is being done with the car, as a term that tells the player so, or null. As long as that lasts
    // nobody drives, lists, sells, moves, tows or scraps it.
    static const char* Holding(const SceneObject* car);

    Ref<SceneObject> currentCar; // the one that stands here
    bool IsFree() const { return !currentCar; }

    // Who works here, and where car, owner and a truck that stands in the way are set down.
    struct Plan {
        Ref<SceneObject> car, owner, truck, worker;
    };
    virtual Plan GetPlan() const { return {}; }
    virtual TimedJob* Job(); // the worker's
    void HideCountdown();

    virtual void CheckStatus() {} // after a new level

protected:
    ServiceBay() = default;
};

// The car in that bay of a kind with which the panels deal.
template <class Bay>
SceneObject* CarAt()
{
    return Bay::instance ? Bay::instance->currentCar.Get() : nullptr;
}

}
