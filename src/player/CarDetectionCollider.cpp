#include "player/CarDetectionCollider.h"

#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "player/HeroPlayerScript.h"

KIND(CarDetectionCollider, Component) {}

using Hearthforge::HeroPlayerScript;

// Its body, and not the wider space in which it can be used.
static bool IsCar(const Collider& collider)
{
    const Body* body = collider.AttachedBody();
    return !collider.isTrigger &&
           (collider.Object().HasTag("MainCar") || (body && body->Object().HasTag("MainCar")));
}

void CarDetectionCollider::OnTriggerEntered(Collider& visitor)
{
    if (IsCar(visitor))
        HeroPlayerScript::isToolColliding = true;
}

void CarDetectionCollider::OnTriggerLeft(Collider& visitor)
{
    if (IsCar(visitor))
        HeroPlayerScript::isToolColliding = false;
}

void CarDetectionCollider::OnDisabled()
{
    HeroPlayerScript::isToolColliding = false;
}
