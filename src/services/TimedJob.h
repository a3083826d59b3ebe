// Work on a car that takes its time. What it does to the car is paid before it begins.
#pragma once

#include "engine/core/Ref.h"

class SceneObject;

namespace Hearthforge {

class TimedJob {
public:
    float JobRemaining = 0;           // seconds
    bool stopShowingCountdown = true; // another job has the display, or the player drives

    virtual float JobTotal() const = 0; // seconds
    SceneObject* HeldCar() const { return heldCar.Get(); }
    bool IsWorking() const { return JobRemaining > 0; }
    void ForceGoHome(); // the job is done at once

protected:
    ~TimedJob() = default;

    void Begin(SceneObject* car);
    void Advance(); // in each frame
    virtual void OnJobDone() {}

private:
    Ref<SceneObject> heldCar; // also when it no longer stands where it stood
};

}
