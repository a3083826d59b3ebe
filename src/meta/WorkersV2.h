// Whom the player has hired in the second economy: for a day, or for good. The game's clock counts the hours.
//
// What they do of their own accord is WorkersV2Runner's. The driver has nothing to do until the HUD asks for
// a tow, and rests afterwards.
#pragma once

#include "meta/WorkerKind.h"

class Scene;

namespace WorkersV2 {

bool Unlocked();
std::string Missing(Worker worker); // what he needs first, as the player is told; empty: nothing

bool Hired(Worker worker);
bool Permanent(Worker worker); // for good
double HoursLeft(Worker worker);
int32_t DayGems(Worker worker);
bool HireForADay(Worker worker); // false: he can't come, is here already, or the player can't pay him
void GrantPermanent(Worker worker);

bool DriverReady(); // hired and rested
double DriverRestHoursLeft();
void UseDriver(); // he rests afterwards

void Init();
void Attach(const Scene& scene); // only to the town, and only in the second economy

}
