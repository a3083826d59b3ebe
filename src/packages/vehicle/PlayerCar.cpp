#include "packages/vehicle/PlayerCar.h"

#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "packages/vehicle/CarController.h"

#include <vector>

Event<Ref<CarController>> PlayerCar::OnRegistered;

static std::vector<std::pair<Ref<Component>, PlayerCar::CollisionListener>> listeners;

void PlayerCar::Register(CarController& car, bool canControl, bool isEngineOn)
{
    if (CarController::ActivePlayerCar && CarController::ActivePlayerCar != &car)
        Deregister();
    CarController::ActivePlayerCar = &car;
    car.SetEnabled(true);
    if (Body* body = car.Get<Body>())
        body->SetKinematic(false); // it may have been parked
    car.canControl = canControl;
    if (isEngineOn && !car.IsEngineRunning())
        car.StartEngine();
    else if (!isEngineOn)
        car.KillEngine();
    OnRegistered.Raise(&car);
}

void PlayerCar::Deregister()
{
    if (CarController* car = CarController::ActivePlayerCar.Get()) {
        car->canControl = false;
        car->KillEngine();
    }
    CarController::ActivePlayerCar = nullptr;
}

void PlayerCar::ListenToCollisions(Ref<Component> owner, CollisionListener listener)
{
    listeners.emplace_back(owner, std::move(listener));
}

void PlayerCar::StopListening(Ref<Component> owner)
{
    std::erase_if(listeners, [&](const auto& each) { return !each.first || each.first == owner; });
}

void PlayerCar::TellOfCollision(CarController& car, const Collision& collision)
{
    const auto told = listeners; // who is told may leave
    for (const auto& [owner, listener] : told)
        if (owner && car.IsActiveAndEnabled())
            listener(car, collision);
}
