// Whether the game fills the screen, which the player switches with F11, Alt and Enter, or in the pause. It
// begins in a window, and later as it was left.
#pragma once

#include "engine/core/Event.h"

namespace FullScreen {

void Toggle(); // kept for the next start
void Restore();
Event<>& Changed();

}
