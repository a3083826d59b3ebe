#include "town/BusStop.h"

#include "engine/core/Clock.h"
#include "engine/core/Layers.h"
#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "player/HeroPlayerScript.h"
#include "state/EconomyService.h"
#include "town/WorldMap.h"
#include "ui/panels/PopupQueue.h"

KIND(BusStop, Component)
{
    FIELD(LookAtTarget);
}

static constexpr double ArrivalQuietSeconds = 5;
static constexpr double Awake = 1; // seconds; who is here by then was here when the game began

static constexpr double Patience = 0.4;
static constexpr float SlowestWalk = 0.5f; // m/s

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
    hasExited = false;
    isAwaited = !wasHereAlready;
    standsSince = Clock::GameTime();
}

// Many ways lead through a stop: only who stands there waits for a bus.
void BusStop::OnFrame()
{
    const auto player = Hearthforge::HeroPlayerScript::Instance;
    if (hasExited || !player)
        return;
    if (Hearthforge::HeroPlayerScript::IsFarFrom(*this)) {
        hasExited = true;
        return;
    }
    const Vec3 place = player->Object().Position();
    const bool walks =
        glm::distance(std::exchange(standsAt, place), place) > SlowestWalk * Clock::GameFrame();
    if (walks || !PopupQueue::IsIdle()) // or he reads something
        standsSince = Clock::GameTime();
    isAwaited = isAwaited && WorldMap::instance && !WorldMap::instance->IsFullScreen;
    if (!isAwaited || Clock::GameTime() - standsSince < Patience)
        return;
    isAwaited = false;
    WorldMap::instance->SetToFullscreenSize();
}

void BusStop::OnTriggerLeft(Collider& visitor)
{
    if (visitor.Object().HasTag("Player"))
        hasExited = true;
}
