/*
 * Places itself at the car's rear once, then runs smoke and flames from the controller's state
 * each frame. Smoke plays only below 40 km/h with a running engine that isn't electric; flames and
 * CarSound's backfire come in the one frame in which the throttle falls to half or less.
 */
#include "packages/vehicle/CarExhaust.h"

#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "engine/render/ParticleEmitter.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/CarSound.h"

KIND(CarExhaust, Component)
{
    FIELD(smoke);
    FIELD(flames);
}

void CarExhaust::OnStarted()
{
    car = Object().GetAbove<CarController>();
    sound = car ? car->Object().GetBelow<CarSound>(true) : nullptr;
    const BoxCollider* body = car ? car->Get<BoxCollider>().Get() : nullptr;
    if (body) // under the rear bumper, on the left
        Object().SetPosition(car->Object().PointToWorld({body->center.x - 0.25f * body->size.x,
                                                         body->center.y - 0.45f * body->size.y,
                                                         body->center.z - 0.5f * body->size.z - 0.02f}));
}

void CarExhaust::OnFrame()
{
    if (!car || !smoke)
        return;
    const bool isSmoking =
        car->IsActiveAndEnabled() && car->IsEngineRunning() && !car->Train().isElectric && car->Speed() < 40;
    smoke->rate = 6 + 22 * car->Throttle();
    if (isSmoking != smoke->IsPlaying())
        isSmoking ? smoke->Play() : smoke->Stop();

    // Unburnt petrol, when the pedal is let go at high revs.
    const bool isOnThrottle = car->Throttle() > 0.5f;
    // Throttle() also drops to 0 while the gears change, so a shift from full throttle above 4200
    // of 7000 revs sets off the flames too, with the pedal still down.
    if (flames && car->hasExhaustFlames && wasOnThrottle && !isOnThrottle &&
        car->EngineRPM() > 0.6f * car->maxEngineRPM) {
        flames->Play();
        if (sound)
            sound->Backfire();
    }
    wasOnThrottle = isOnThrottle;
}

void CarExhaust::OnDisabled()
{
    if (smoke)
        smoke->Stop();
}
