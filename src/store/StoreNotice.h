// What the player is told about purchases, in the town and in the main menu.
#pragma once

#include <string_view>

namespace StoreNotice {

void Tell(std::string_view term, bool isGood);

}
