// Where the player bets on a drag race.
#pragma once

#include <cstdint>
#include <string_view>

namespace DragRacePopup {

int32_t TelemetryCarId(std::string_view carString); // the model of an owned car's id; -1: it has none

}
