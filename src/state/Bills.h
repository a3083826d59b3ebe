// What the dealership owes, in both economies: it piles up night after night until the player pays.
#pragma once

#include <cstdint>

namespace Bills {

inline constexpr int32_t DaysBorne = 3; // then the office stays shut

int32_t Owed(); // coins
int32_t DaysDue();

// The one question for all who open the office. Who has less than he owes may open, and still owes it: with
// a shut office he could never earn it.
bool KeepOfficeShut();

void Add(int32_t coins, bool isDueAtOnce);
void SetOwed(int32_t coins); // after a discount
void Settle();

}
