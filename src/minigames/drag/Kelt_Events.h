// What happens in a drag race and its garage, for displays, cameras and effects. Whoever makes it happen
// calls the operation of that name, which tells all listeners and the log.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Ref.h"

class Kelt_Player;

namespace Kelt_Events {

inline Event<Ref<Kelt_Player>> OnPlayerSpawned, OnOpponentSpawned;
inline Event<float> OnCountdownStarted; // seconds
inline Event<> OnRaceStarted, OnRaceFinished;
inline Event<> OnPlayerFinished, OnOpponentFinished;
inline Event<Ref<Kelt_Player>> OnPlayerTotaled;
inline Event<Ref<Kelt_Player>> OnPlayerWins; // whoever does
inline Event<bool> OnGamePaused;             // false: it goes on
inline Event<> OnPlayerNameChanged;

void Event_OnPlayerSpawned(Kelt_Player& player);
void Event_OnOpponentSpawned(Kelt_Player& opponent);
void Event_OnCountdownStarted(float seconds);
void Event_OnRaceStarted();
void Event_OnRaceFinished();
void Event_OnPlayerFinished();
void Event_OnPlayerTotaled(Kelt_Player& player);
void Event_OnOpponentFinished();
void Event_OnGamePaused(bool state);
void Event_OnPlayerNameChanged();
void Event_OnPlayerWins(Kelt_Player& winner);

}
