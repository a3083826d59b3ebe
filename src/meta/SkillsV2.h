// The second economy's skills: three lines, each learnt from left to right. A line has three skills, which
// come in a first level and, three columns on, in a second one. Who has learnt a whole column gets a prize
// for it.
#pragma once

#include "engine/ui/Sprite.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace SkillsV2 {

inline constexpr int Lines = 3, Columns = 6;

struct Cell {
    int line = 0, column = 0;
};
std::string Key(int line, int column); // in the save
std::optional<Cell> CellOf(std::string_view key);

std::string LineName(int line);
std::string Name(int line, int column);
std::string Description(int line, int column);
SpritePtr Icon(int line, int column);
int32_t Percent(int column); // that a level is worth

bool Owned(int line, int column);
bool Available(int line, int column); // the next one of its line

bool ColumnDone(int column);
bool RewardClaimed(int column);
bool AnyRewardToClaim();
int32_t RewardAmount(int column); // coins; 0: a turn of the prize wheel
std::string RewardText(int column);
bool ClaimReward(int column); // false: there was nothing to claim

// What is learnt, as shares; 0 in the first economy.
double CashDeals();          // more that buyers offer
int32_t SuccessRatePoints(); // percent that the player's offers are likelier to be taken
double BuyersFlow();         // less time between buyers
double Driving();
double LessDamage();
double FuelEfficiency();
double CheaperRepairs();
double FasterRepairs();
double CheaperPaint();
int32_t BonusPercent(int line, int column); // of that skill, both levels together

}
