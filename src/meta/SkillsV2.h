// What the skills that the player has learned are worth: shares, 0 outside the second economy.
#pragma once

#include <cstdint>

namespace SkillsV2 {

int32_t SuccessRatePoints(); // percent that the player's offers are likelier to be taken
double CashDeals();          // more that buyers offer
double BuyersFlow();         // less time between them
double Driving();
double LessDamage();
double FuelEfficiency();
double CheaperRepairs();
double FasterRepairs();
double CheaperPaint();

inline constexpr int Lines = 3, Columns = 6;
bool Owned(int line, int column);

}
