// What the player and the homeless man have agreed on. He belongs to the first economy.
#pragma once

#include <cstdint>

namespace HomelessJob {

inline constexpr const char* HiredKey = "Homeless_Hired";
inline constexpr const char* GiftDayKey = "Homeless_GiftDay";
inline constexpr const char* SalaryOwedKey = "Homeless_SalaryOwed";
inline constexpr const char* PiecesKey = "Homeless_Pieces";
inline constexpr const char* LitterDayKey = "Homeless_LitterDay";

int32_t Day();
bool Present();
bool Hired();
bool GaveToday();
int32_t SalaryOwed();
int32_t PiecesSinceReport();
int32_t SalaryPercent();
int32_t GiftAmount(); // coins, the same all day

bool Give(int32_t amount); // false: he has too little, and the store opens
void Hire();
void Fire();

bool TakeLitterRefill(); // once a day there is litter again for a new worker
void OnPieceThrownAway(int32_t coins);

struct Night {
    int32_t salary = 0; // coins
    int32_t pieces = 0; // of litter that he has collected
};
Night PaySalary();

}
