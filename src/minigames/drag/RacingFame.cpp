#include "minigames/drag/RacingFame.h"

#include "engine/prefs/Stored.h"

#include <algorithm>

static constexpr Stored<int32_t> Won{"DragRaceCoinsWon"}; // without the stakes

void RacingFame::Add(int32_t coins)
{
    Won.Raise(coins);
}

void RacingFame::Fade()
{
    Won.Set(Won.Get() / 2);
}

float RacingFame::RivalsEngine(int32_t stake)
{
    constexpr float First = 0.85f, Weakest = 0.6f, Strongest = 1.5f;
    constexpr float ForEachPrize = 0.2f; // that the player is ahead or behind
    const float prizes = float(Won.Get()) / float(std::max(stake, 0) + WinnersCoins);
    return std::clamp(First + ForEachPrize * prizes, Weakest, Strongest);
}
