// What the player is told about purchases, in the town and in the main menu.
#pragma once

#include <cstdint>
#include <string_view>

namespace StoreNotice {

void Tell(std::string_view term, bool isGood);
void TellFailure(int32_t reason); // of the store's; nothing about what the player has chosen himself

}
