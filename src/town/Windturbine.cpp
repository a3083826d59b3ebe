/*
 * Turns its object around its local z axis, from a random angle and at a random 75 to 86 degrees a
 * second.
 */
#include "town/Windturbine.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/core/SceneObject.h"

KIND(Windturbine, Component) {}

void Windturbine::OnStarted()
{
    angle = Random::Shared().Between(0.0f, 120.0f);
    speed = Random::Shared().Between(75.0f, 86.0f);
}

void Windturbine::OnFrame()
{
    Object().SetLocalRotation(Space::FromEuler({0, 0, angle}));
    // Wrapped so that the angle stays small: 359 + 2 becomes 1.
    angle = std::fmod(angle + speed * Clock::GameFrame(), 360.0f);
}
