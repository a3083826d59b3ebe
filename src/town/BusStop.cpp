#include "town/BusStop.h"

#include "engine/core/Clock.h"
#include "engine/core/Layers.h"
#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "state/EconomyService.h"
#include "town/WorldMap.h"

KIND(BusStop, Component)
{
    FIELD(LookAtTarget);
}

static constexpr double ArrivalQuietSeconds = 5;
static constexpr double Awake = 1; // seconds; who is here by then was here when the game began

static double quietUntil = -1;

void BusStop::Arrived()
{
    if (EconomyService::IsV2())
        quietUntil = Clock::GameTime() + ArrivalQuietSeconds;
}

void BusStop::OnStarted()
{
    begunAt = Clock::GameTime();
}

void BusStop::OnTriggerEntered(Collider& visitor)
{
    const SceneObject& who = visitor.Object();
    if (!hasExited || !who.HasTag("Player") || who.Layer() != Layers::Named("Character"))
        return;
    const bool wasHereAlready = Clock::GameTime() < quietUntil || Clock::GameTime() - begunAt < Awake;
    if (!wasHereAlready && (!WorldMap::instance || WorldMap::instance->IsFullScreen))
        return;
    hasExited = false;
    if (!wasHereAlready)
        WorldMap::instance->SetToFullscreenSize();
}

void BusStop::OnTriggerLeft(Collider& visitor)
{
    if (visitor.Object().HasTag("Player"))
        hasExited = true;
}
