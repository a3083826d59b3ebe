// Whoever works on a car for a while. He walks to where he is needed, and back to his post.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "services/TimedJob.h"

class Animator;
class NavAgent;

namespace Hearthforge {

class ServiceWorker : public Component, public TimedJob {
    MEMBERS_BY_NAME

protected:
    using TimedJob::TimedJob;

    // On foot, and then he stands there as that place does. Pushed aside, he comes back. Who finds no way is
    // there after a while all the same: a car waits for him.
    void MoveTo(const SceneObject& newPlace);
    virtual void OnArrived() {}

    void OnCreated() override;
    void OnFrame() override;

    Ref<NavAgent> agent; // none: he stays at his post
    Ref<Animator> animator;

private:
    void Walk();
    void Stand();
    void ShowSteps();

    Ref<const SceneObject> place;
    bool hasPath = false;
    bool isInPlace = true; // not only near it
    float walksFor = 0;    // seconds
    Vec3 before{0};        // where he was a frame ago
};

}
