// The way from the town to the scene of a game at the wheel, for one car of the player's, and back.
#pragma once

#include <cstdint>
#include <string_view>

namespace MiniGame {

void Begin(std::string_view carString, std::string_view counterKey); // writes the save

// What he has paid for a game that can't begin awaits him in the town.
void Stake(int32_t coins);
int32_t StakeToReturn();
void HasBegun();
void GiveBack();

// Who leaves the scene of a game stands beside its spot once he is in the town.
void LeadBack();

}
