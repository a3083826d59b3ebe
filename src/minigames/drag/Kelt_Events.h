// What happens in a drag race, for displays, cameras and effects.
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

}
