// The turns of the prize wheel that the player is given. He needs no wheel in town for them: each turns at
// once.
#pragma once

namespace PrizeWheelV2 {

void Turn(); // takes all his turns and pays what they win; nothing without one

}
