// Whoever works on a car for a while. What the job does to the car is paid and saved before he begins.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class ServiceWorker : public Component {
    MEMBERS_BY_NAME

public:
    float JobRemaining = 0;           // seconds
    bool stopShowingCountdown = true; // another job has the display, or the player drives

    bool IsWorking() const { return JobRemaining > 0; }
    void ForceGoHome(); // the job is done at once

protected:
    void Begin(float seconds);
    virtual void OnJobDone() {}
    void OnFrame() override;
};

}
