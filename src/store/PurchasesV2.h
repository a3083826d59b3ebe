// What was bought for good in the second economy's store.
#pragma once

#include "engine/core/Event.h"

namespace PurchasesV2 {

void Ensure(); // its products can be bought

bool Available(std::string_view product);
std::string Price(std::string_view product); // in the player's currency; empty while it isn't available
void Buy(std::string_view product, std::string_view source);
Event<std::string>& Granted(); // a product is the player's

bool NoBillsForever();

}
