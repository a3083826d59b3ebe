// What racing has brought the player, and what comes of it: the more he has won, the stronger are the engines
// of those who race against him.
#pragma once

#include <cstdint>

namespace RacingFame {

inline constexpr int32_t WinnersCoins = 2500; // besides the stakes

void Add(int32_t coins); // won, or below 0 staked
void Fade();             // overnight half of it is forgotten

// Of the next rival, whose stake that is; 1 is as strong as the player's own.
float RivalsEngine(int32_t stake);

}
