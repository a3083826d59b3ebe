// Two brothers who sell a pair of cars: an offer with an end, after the player has missed or made a deal.
#pragma once

#include <functional>
#include <string_view>

namespace BrothersDealV2 {

// Shown after the delay, as soon as it is ready; without a test, at once.
void Trigger(std::string_view why, std::function<bool()> ready, float delay);

}
