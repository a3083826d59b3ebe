// What the dealership owes in the second economy: rent, insurance and tax pile up night after night until
// the player pays.
#pragma once

#include <cstdint>

namespace BillsServiceV2 {

// The parts of what is owed, in coins.
int32_t Rent();
int32_t Insurance();
int32_t Tax();

bool AdUsed();         // for a discount on this bill
int32_t OfficeLevel(); // 0 to 3

void ChargeNight(int32_t day);
void ApplyAdDiscount(); // once a bill
void Paid();

}
