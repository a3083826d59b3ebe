#include "minigames/drag/StartLamps.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Members.h"
#include "engine/render/ParticleEmitter.h"
#include "minigames/drag/Kelt_API.h"
#include "minigames/drag/Kelt_Events.h"
#include "minigames/drag/Kelt_GameplayManager.h"
#include "minigames/drag/Kelt_Player.h"

KIND(StartLamps, Component)
{
    FIELD(lamps);
    FIELD(step);
    FIELD(badStart);
    FIELD(perfectStart);
    FIELD(cheers);
    FIELD(salute);
}

void StartLamps::OnEnabled()
{
    Kelt_Events::OnPlayerSpawned.Add(this, [this](const Ref<Kelt_Player>& player) {
        player->onLaunched.Add(this, [this](LaunchQuality grade) {
            if (const Ref<AudioSource>& tyres = grade == LaunchQuality::Perfect ? perfectStart : badStart)
                tyres->Play();
        });
    });
    Kelt_Events::OnCountdownStarted.Add(this, [this](float seconds) { StartRoutine(CountDown(seconds)); });
    Kelt_Events::OnRaceStarted.Add(this, [this] {
        StopAllRoutines();
        Light(Steps - 1);
        if (cheers) // one shifts by ear
            cheers->PlayOneShot(cheers->clip, 0.5f);
    });
    Kelt_Events::OnPlayerFinished.Add(this, [this] {
        if (cheers)
            cheers->Play();
        if (Kelt_API::IsPlayerWinner(*Kelt_GameplayManager::Instance()->spawnedPlayerVehicle))
            for (const Ref<ParticleEmitter>& boat : salute)
                boat->Play();
    });
}

void StartLamps::OnDisabled()
{
    Kelt_Events::OnPlayerSpawned.RemoveAllOf(this);
    Kelt_Events::OnCountdownStarted.RemoveAllOf(this);
    Kelt_Events::OnRaceStarted.RemoveAllOf(this);
    Kelt_Events::OnPlayerFinished.RemoveAllOf(this);
}

void StartLamps::Light(size_t number) const
{
    const size_t each = lamps.size() / Steps;
    for (size_t i = number * each; i < (number + 1) * each; ++i)
        lamps[i]->SetActive(true);
}

Routine StartLamps::CountDown(float seconds)
{
    for (size_t lit = 0; lit + 1 < Steps; ++lit) {
        co_await Wait::Seconds(seconds / float(Steps));
        Light(lit);
        if (step)
            step->Play();
    }
}
