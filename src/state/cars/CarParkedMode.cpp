/*
 * Watches the car's body and controller at each frame and physics step, and acts only when their
 * answer changes. Park then switches parts off and notes each in one of three lists. Unpark works
 * from those lists instead of searching the car again, and empties them for the next time.
 */
#include "state/cars/CarParkedMode.h"

#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/WheelCollider.h"
#include "engine/render/Light.h"
#include "engine/render/ParticleEmitter.h"
#include "packages/vehicle/CabinDials.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/CarExhaust.h"
#include "packages/vehicle/CarLight.h"
#include "packages/vehicle/CarWheel.h"
#include "packages/vehicle/RCC_CarModes.h"
#include "packages/vehicle/RCC_CarPhysics.h"
#include "packages/vehicle/RCC_RES_Audio.h"

#include <ranges>

KIND(CarParkedMode, Component) {}

void CarParkedMode::OnCreated()
{
    body = Get<Body>();
    controller = Get<CarController>();
}

void CarParkedMode::Refresh()
{
    const Body* held = body.Get();
    const CarController* driver = controller.Get();
    // A car that lacks either stays as it is; both are looked up once, in OnCreated.
    if (!held || !driver)
        return;
    const bool shouldBeParked = held->IsKinematic() && !driver->IsEnabled();
    if (shouldBeParked != parked)
        shouldBeParked ? Park() : Unpark();
}

void CarParkedMode::Disable(Component* component)
{
    // What was already off isn't noted, so Unpark won't turn it on, and nothing is noted twice.
    if (!component || !component->IsEnabled())
        return;
    component->SetEnabled(false);
    disabledBehaviours.push_back(component);
}

void CarParkedMode::Park()
{
    parked = true;
    for (CarLight* lamp : Object().GetAllBelow<CarLight>(true)) {
        Disable(lamp);
        Disable(lamp->Get<Light>());
    }
    for (CarExhaust* exhaust : Object().GetAllBelow<CarExhaust>(true))
        Disable(exhaust);
    for (CarWheel* wheel : Object().GetAllBelow<CarWheel>(true))
        Disable(wheel);
    Disable(Get<RCCExtensions::RCC_CarModes>());
    Disable(Get<RCCExtensions::RCC_CarPhysics>());
    Disable(Get<RCCExtensions::RCC_RES_Audio>());
    for (CabinDials* dials : Object().GetAllBelow<CabinDials>(true))
        Disable(dials);
    for (WheelCollider* wheel : Object().GetAllBelow<WheelCollider>(true))
        if (wheel->IsEnabled()) {
            wheel->SetEnabled(false);
            disabledWheels.push_back(wheel);
        }
    for (ParticleEmitter* effect : Object().GetAllBelow<ParticleEmitter>(true))
        if (effect->IsPlaying()) {
            effect->Stop();
            // Stopping alone could leave particles that are already out lingering around the
            // parked car.
            effect->Clear();
            pausedParticles.push_back(effect);
        }
}

void CarParkedMode::Unpark()
{
    parked = false;
    // Wheels first, so that they can carry the car before anything else runs again. A part may
    // have been destroyed while the car stood, so each is tested.
    for (const Ref<WheelCollider> wheel : disabledWheels)
        if (wheel)
            wheel->SetEnabled(true);
    // Last off, first on: a lamp's Light is back before the CarLight that was switched off ahead
    // of it.
    for (const Ref<Component> component : std::views::reverse(disabledBehaviours))
        if (component)
            component->SetEnabled(true);
    for (const Ref<ParticleEmitter> effect : pausedParticles)
        if (effect)
            effect->Play();
    disabledWheels.clear();
    disabledBehaviours.clear();
    pausedParticles.clear();
}
