// A button that also shows what it costs: a title above an amount of coins, in place of its plain label.
#pragma once

#include <cstdint>
#include <string_view>

class Button;

namespace PriceButtonV2 {

void Show(const Button& button, std::string_view title, int32_t amount);
void Hide(const Button& button);

}
