/*
 * Freezes a car that is far away, nearly still and not in use, and frees it once the camera comes
 * near or it becomes the player's. Sleep and Wake are a pair around the asleep flag, and switching
 * the component off wakes the car too, so that it is not left frozen.
 */
#include "town/IdleVehicleSleeper.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/render/Camera.h"
#include "packages/vehicle/CarController.h"

#include <cmath>

KIND(IdleVehicleSleeper, Component)
{
    FIELD(sleepDistance);
    FIELD(wakeDistance);
}

void IdleVehicleSleeper::OnCreated()
{
    car = Get<CarController>().Get();
    body = Get<Body>().Get();
}

void IdleVehicleSleeper::OnFrame()
{
    constexpr double CheckInterval = 0.5;
    // Unscaled time keeps the checks going while the game's clock is slowed or halted.
    if (Clock::UnscaledTime() < nextCheck)
        return;
    nextCheck = Clock::UnscaledTime() + CheckInterval;
    const Camera* camera = Camera::Main();
    if (!car || !body || !camera)
        return;
    const float away = glm::distance(camera->Object().Position(), Object().Position());
    const bool isPlayers = CarController::ActivePlayerCar == car;
    // Between the two distances nothing changes, which prevents flicker at a single border: at 130
    // metres a sleeping car sleeps on and a waking one stays awake.
    if (asleep && (away < wakeDistance || isPlayers))
        Wake();
    else if (!asleep && away > sleepDistance && !isPlayers && !car->canControl &&
             std::abs(car->Speed()) < 1 && !body->IsKinematic())
        Sleep();
}

void IdleVehicleSleeper::Sleep()
{
    asleep = true;
    // Remembered so that Wake does not enable a controller that was off before.
    carWasEnabled = car->IsEnabled();
    body->SetVelocity(Vec3(0));
    body->SetAngularVelocity(Vec3(0));
    body->SetKinematic(true);
    car->SetEnabled(false);
}

void IdleVehicleSleeper::Wake()
{
    if (!std::exchange(asleep, false))
        return;
    if (body)
        body->SetKinematic(false);
    if (car)
        car->SetEnabled(carWasEnabled);
}
