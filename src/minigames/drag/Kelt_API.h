// Makes the cars of a drag race, and knows who is in it.
#pragma once

#include "engine/core/SceneObject.h"

#include <string>

class Kelt_Player;

namespace Kelt_API {

// Below the place where they start; none without a model.
Kelt_Player* GetPlayer(SceneObject& spawnPoint);
Kelt_Player* GetMatchingOpponent(SceneObject& spawnPoint);

std::string GetRandomOpponentName();
bool IsPlayerWinner(const Kelt_Player& player);

}

namespace Kelt_TimeUtility {

std::string ConvertSecondsToTimeFormat(float seconds); // 1:15:500, or 09:250 below a minute

}
