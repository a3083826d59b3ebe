// The inside of a place where jobs take their time: who walks in sees how far the job is.
//
// A tow truck in here is noted too, since it is moved aside before the next car is served.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class ServiceBay;

class JobZone : public Component {
    MEMBERS_BY_NAME

protected:
    JobZone() = default;

    virtual ServiceBay* Bay() const = 0;
    virtual void NoteTruck(SceneObject* truck); // none: it has left
    virtual void OnPlayerCame();
    virtual void OnPlayerLeft();

    void OnTriggerEntered(Collider& visitor) override;
    void OnTriggerLeft(Collider& visitor) override;
    void OnFrame() override;

private:
    void LetPlayerGo();

    bool isPlayerInside = false;
};

}
