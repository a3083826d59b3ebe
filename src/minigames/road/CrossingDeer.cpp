#include "minigames/road/CrossingDeer.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "minigames/road/Warnings.h"
#include "packages/vehicle/CarController.h"

#include <algorithm>
#include <cmath>

KIND(CrossingDeer, Component)
{
    FIELD(way);
    FIELD(speed);
    FIELD(notices);
}

void CrossingDeer::OnStarted()
{
    start = Object().Position();
}

void CrossingDeer::OnFrame()
{
    constexpr float Leap = 2.4f, Height = 0.35f; // metres
    const CarController* car = CarController::ActivePlayerCar.Get();
    const float away = car ? glm::distance(car->Object().Position(), Object().Position()) : 1e9f;
    isCrossing = isCrossing || (!isOver && away < notices && std::abs(car->Speed()) > 15);
    if (isCrossing) {
        gone = std::min(gone + speed * Clock::GameFrame(), way);
        const float hop = std::abs(std::sin(glm::pi<float>() * gone / Leap)) * Height;
        Object().SetPosition(start + Object().Forward() * gone + Vec3(0, hop, 0));
        isOver = gone >= way;
        isCrossing = !isOver;
    }
    if (isOver && away > notices / 2 && Warnings::instance && !Warnings::instance->DeerTriggered) {
        Warnings::instance->Show(Warnings::instance->DeerPopupComplete);
        SetEnabled(false); // it stays there and tells the others
    }
}
