/*
 * Plays the horn from a key or through its named operations, with the clip of the active player
 * car if that has one.
 */
#include "ui/sound/Horn.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/CarSound.h"

KIND(Horn, Component)
{
    FIELD(hornSource);
    FIELD(key);
    OPERATION(PlayHorn);
    OPERATION(StopHorn);
}

void Horn::OnStarted()
{
    // Has to be kept before the first PlayHorn, which overwrites the clip of the source.
    ordinary = hornSource->clip;
}

void Horn::PlayHorn()
{
    const CarController* car = CarController::ActivePlayerCar.Get();
    const CarSound* sound = car ? car->Object().GetBelow<CarSound>().Get() : nullptr;
    // Chosen anew each time, since the car may have changed.
    hornSource->clip = sound && sound->horn ? sound->horn : ordinary;
    hornSource->Play();
}

void Horn::StopHorn()
{
    hornSource->Stop();
}

void Horn::OnFrame()
{
    if (Input::WentDown(key))
        PlayHorn();
    else if (Input::WentUp(key))
        StopHorn();
}
