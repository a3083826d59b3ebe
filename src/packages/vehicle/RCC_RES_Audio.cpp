#include "packages/vehicle/RCC_RES_Audio.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/CarSound.h"

#include <algorithm>

KIND(RCCExtensions::RCC_RES_Audio, Component)
{
    FIELD(RPMDelta);
    ORDER(901); // after the car has driven
}

void RCCExtensions::RCC_RES_Audio::OnStarted()
{
    rcc = Get<CarController>().Get();
    for (CarSound* sound : Object().GetAllBelow<CarSound>(true))
        res.emplace_back(sound);
}

void RCCExtensions::RCC_RES_Audio::OnPhysicsStep()
{
    if (!rcc || !rcc->IsActiveAndEnabled())
        return;
    const float revs = rcc->EngineRPM();
    const float risen = std::clamp((revs - std::exchange(oldEngineRPM, revs)) / RPMDelta, 0.0f, 1.0f);
    const float pull = rcc->Throttle() * rcc->engine.engaged; // parted from the wheels it only turns itself
    const float wanted = std::max(risen, pull) * rcc->fuel;
    engineLoad = Space::MoveTowards(engineLoad, wanted, 2 * Clock::PhysicsStep);
    for (const Ref<CarSound>& sound : res)
        if (sound)
            sound->load = engineLoad;
}
