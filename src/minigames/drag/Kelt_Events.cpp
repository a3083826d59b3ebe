#include "minigames/drag/Kelt_Events.h"

#include "engine/core/Log.h"
#include "minigames/drag/Kelt_Player.h"

void Kelt_Events::Event_OnPlayerSpawned(Kelt_Player& player)
{
    OnPlayerSpawned.Raise(&player);
    Log::Info("Player spawned");
}

void Kelt_Events::Event_OnOpponentSpawned(Kelt_Player& opponent)
{
    OnOpponentSpawned.Raise(&opponent);
    Log::Info("Opponent spawned");
}

void Kelt_Events::Event_OnCountdownStarted(float seconds)
{
    OnCountdownStarted.Raise(seconds);
    Log::Info("{} seconds countdown started", seconds);
}

void Kelt_Events::Event_OnRaceStarted()
{
    OnRaceStarted.Raise();
    Log::Info("Race started");
}

void Kelt_Events::Event_OnRaceFinished()
{
    OnRaceFinished.Raise();
    Log::Info("Race finished");
}

void Kelt_Events::Event_OnPlayerFinished()
{
    OnPlayerFinished.Raise();
    Log::Info("Player finished");
}

void Kelt_Events::Event_OnPlayerTotaled(Kelt_Player& player)
{
    OnPlayerTotaled.Raise(&player);
    Log::Info("Player totaled");
}

void Kelt_Events::Event_OnOpponentFinished()
{
    OnOpponentFinished.Raise();
    Log::Info("Opponent finished");
}

void Kelt_Events::Event_OnGamePaused(bool state)
{
    OnGamePaused.Raise(state);
    Log::Info("Game Paused");
}

void Kelt_Events::Event_OnPlayerNameChanged()
{
    OnPlayerNameChanged.Raise();
    Log::Info("Player name changed");
}

void Kelt_Events::Event_OnPlayerWins(Kelt_Player& winner)
{
    OnPlayerWins.Raise(&winner);
    Log::Info("{} won the race!", winner.vehicleNickname);
}
