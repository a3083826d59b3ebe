#include "services/ServiceWorker.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"

#include <algorithm>

KIND(Hearthforge::ServiceWorker, Component)
{
    OPERATION(ForceGoHome);
}

namespace Hearthforge {

void ServiceWorker::Begin(float seconds)
{
    JobRemaining = seconds;
    stopShowingCountdown = false;
}

void ServiceWorker::ForceGoHome()
{
    if (!IsWorking())
        return;
    JobRemaining = 0;
    stopShowingCountdown = true;
    OnJobDone();
}

void ServiceWorker::OnFrame()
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
