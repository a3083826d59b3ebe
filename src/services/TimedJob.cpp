#include "services/TimedJob.h"

#include "engine/core/Clock.h"
#include "hud/GameCanvas.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"

#include <algorithm>

namespace Hearthforge {

void TimedJob::Begin(SceneObject& car)
{
    Release(); // a job that this one breaks off
    if (GameCanvas* hud = GameCanvas::Instance.Get(); hud && hud->progressTimePassed > 0)
        hud->EndRental();
    *car.Get<CarInfoRandomizer>().*terms.isUnderIt = true;
    heldCar = &car;
    JobRemaining = JobTotal();
    phase = Phase::Paid;
    ShowProgress();
}

void TimedJob::Work()
{
    if (phase == Phase::Paid)
        phase = Phase::Working;
}

void TimedJob::ForceGoHome()
{
    if (IsUnderWay())
        End(true);
}

void TimedJob::Advance()
{
    if (phase == Phase::Working) {
        JobRemaining = std::max(JobRemaining - Clock::GameFrame(), 0.0f);
        if (JobRemaining == 0)
            return End(false);
        DrawProgress(terms.title, JobRemaining, JobTotal());
        if (!stopShowingCountdown)
            OnProgressShown(true); // the less is left, the less an instant finish costs
        OnWorked(PartDone());
    } else if (phase == Phase::Freeing) {
        secondsToFree -= Clock::GameFrame();
        if (secondsToFree <= 0 && CanBeFreed())
            OnFreed(Release());
    }
}

void TimedJob::End(bool isEarly)
{
    OnDone(isEarly);
    JobRemaining = 0;
    phase = Phase::Freeing;
    HideProgress();
    secondsToFree = SecondsToFree();
    if (secondsToFree <= 0)
        OnFreed(Release());
}

SceneObject* TimedJob::Release()
{
    SceneObject* car = heldCar.Get();
    heldCar = {};
    phase = Phase::None;
    if (CarInfoRandomizer* info = ServicePrices::Info(car)) {
        info->SaveV2State(); // with the dirt of the time until now
        info->*terms.isUnderIt = false;
        info->GrantV2JobReward();
    }
    return car;
}

void TimedJob::OnProgressShown(bool isShown)
{
    if (GameCanvas* hud = GameCanvas::Instance.Get())
        (hud->*(isShown ? terms.ShowButtons : terms.HideButtons))();
}

}
