// The car that the player drives, and who wants to know what happens to it.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Ref.h"

#include <functional>

class CarController;
class Component;
struct Collision;

namespace PlayerCar {

void Register(CarController& car, bool canControl = true, bool isEngineOn = true);
void Deregister(); // it stays where it is, without a driver

extern Event<Ref<CarController>> OnRegistered;

using CollisionListener = std::function<void(CarController&, const Collision&)>;
void ListenToCollisions(Ref<Component> owner, CollisionListener listener); // until the owner is gone
void StopListening(Ref<Component> owner);
void TellOfCollision(CarController& car, const Collision& collision);

}
