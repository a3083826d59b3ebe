// What is done to the finished picture, as far as the player wants it.
#pragma once

namespace PostFxController {

void RefreshSettings(); // after a change of these settings

}
