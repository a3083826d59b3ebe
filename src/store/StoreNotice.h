// What the player is told about purchases, in the town and in the main menu.
#pragma once

#include "ui/panels/PanelHandle.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace StoreNotice {

void Tell(std::string_view term, bool isGood);
void TellFailure(int32_t reason); // of the store's; nothing that the player has chosen or read already

// Offers for real money, when their turn comes. Where no store is connected nobody is bothered with any.
void Offer(PanelHandle offer, std::optional<std::string> trigger = {});

}
