// What the second economy sells for real money, and who gives it: whoever sells asks here for product, price
// and purchase, and hears of what has been granted.
#pragma once

#include "engine/core/Event.h"

#include <string>
#include <string_view>

namespace PurchasesV2 {

inline constexpr std::string_view Seller = "com.quillstone.brassmeadow.v2_hire_sales_rep";
inline constexpr std::string_view Washer = "com.quillstone.brassmeadow.v2_hire_detailer";
inline constexpr std::string_view Driver = "com.quillstone.brassmeadow.v2_hire_tow_driver";

void Ensure(); // its products can be bought

bool Available(std::string_view product);
std::string Price(std::string_view product); // in the player's currency; empty while it isn't available
void Buy(std::string_view product, std::string_view source);
Event<std::string>& Granted(); // a product is the player's

bool NoBillsForever();

}
