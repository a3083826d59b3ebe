// The web browser of the player's own choice.
#pragma once

#include <string>

namespace Browser {

void Open(const std::string& address); // it tells the log when it can't

}
