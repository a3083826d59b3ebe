// Trips of the second economy: a bus from a bus stop, a taxi from anywhere else, both free; at night only
// home.
#pragma once

#include "engine/core/Component.h"

#include <cstdint>
#include <string>

namespace TransportV2 {

enum class Mode : int32_t { Bus, Taxi };

extern std::string NextDestination; // of the trip that is asked for; in reports

void GrantPass();
bool HasPass();

SceneObject* DrivenCar(); // that the player sits in; none on foot
bool AtBusStop();
Mode ModeNow();
bool RunsNow(bool toHome); // false: not at this hour, and he has been told
bool TryPay(bool toHome);  // false: likewise

}
