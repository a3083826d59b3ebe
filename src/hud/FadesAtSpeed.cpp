#include "hud/FadesAtSpeed.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/CanvasGroup.h"
#include "minigames/road/TurnSignals.h"
#include "packages/vehicle/CarController.h"
#include "state/AdvancedGameManager.h"

#include <algorithm>
#include <cmath>

KIND(FadesAtSpeed, Component) {}

static constexpr float DrivenOff = 25, Stopping = 10; // km/h
static constexpr float Stays = 2, FadeSeconds = 0.4f;

void FadesAtSpeed::OnEnabled()
{
    isOnTheWay = false;
    Object().GetOrAdd<CanvasGroup>()->SetAlpha(1);
}

bool FadesAtSpeed::IsNeeded() const
{
    return Hearthforge::AdvancedGameManager::IsTouchPlay() || !isOnTheWay || onTheWayFor < Stays ||
           (Get<TurnSignals>() && TurnSignals::Direction() != 0);
}

void FadesAtSpeed::OnFrame()
{
    const CarController* car = CarController::ActivePlayerCar.Get();
    const float speed = car ? std::abs(car->Speed()) : 0;
    if (speed < Stopping || (speed > DrivenOff && !isOnTheWay)) {
        isOnTheWay = speed > DrivenOff;
        onTheWayFor = 0;
    }
    onTheWayFor += Clock::GameFrame();

    CanvasGroup& group = *Get<CanvasGroup>();
    const float step = Clock::GameFrame() / FadeSeconds;
    group.SetAlpha(std::clamp(group.Alpha() + (IsNeeded() ? step : -step), 0.0f, 1.0f));
}
