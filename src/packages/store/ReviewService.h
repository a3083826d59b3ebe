// Lets players say what they think of the game, in the store that it came from. Nobody learns what they said.
#pragma once

#include <functional>

namespace ReviewService {

// Prepares the dialog, and answers on a thread of its own. May throw, as the next may.
void RequestFlow(std::function<void(bool isReady)> completed);
void LaunchFlow(); // which the store shows, or not

}
