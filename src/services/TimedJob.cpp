#include "services/TimedJob.h"

#include "engine/core/Clock.h"

namespace Hearthforge {

void TimedJob::Begin(SceneObject* car)
{
    heldCar = car;
    JobRemaining = JobTotal();
    stopShowingCountdown = false;
}

void TimedJob::ForceGoHome()
{
    if (!IsWorking())
        return;
    JobRemaining = 0;
    stopShowingCountdown = true;
    OnJobDone();
}

void TimedJob::Advance()
{
    if (!IsWorking())
        return;
    const float left = JobRemaining - Clock::GameFrame();
    if (left > 0)
        JobRemaining = left;
    else
        ForceGoHome();
}

}
