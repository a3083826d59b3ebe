#include "meta/SkillsV2.h"

#include "engine/prefs/AllOrNothing.h"
#include "engine/text/Texts.h"
#include "engine/ui/Sprites.h"
#include "state/AdvancedGameManager.h"
#include "state/EconomyService.h"
#include "state/cars/WheelTokensV2.h"
#include "ui/Utils.h"

#include <fmt/format.h>

using Hearthforge::AdvancedGameManager;

namespace {

constexpr int SkillsOfLine = 3;

struct Skill {
    const char* name;
    const char* description;
    const char* icon;
};
constexpr Skill Skills[SkillsV2::Lines][SkillsOfLine] = {
    {{"Silver Tongue", "Clients offer {0}% more for your cars.", "skill_cash"},
     {"Poker Face", "+{0}% chance when you negotiate with a seller.", "skill_rate"},
     {"Word of Mouth", "Clients come {0}% more often.", "skill_flow"}},
    {{"Lead Foot", "+{0}% acceleration and braking.", "skill_driving"},
     {"Careful Driver", "{0}% less damage when you hit something.", "skill_damage"},
     {"Eco Driver", "{0}% less fuel used.", "skill_fuel"}},
    {{"Parts Discount", "Repairs cost {0}% less.", "skill_repair"},
     {"Quick Hands", "Repairs take {0}% less time.", "skill_time"},
     {"Paint Pal", "Paint jobs cost {0}% less.", "skill_paint"}},
};

const Skill& At(int line, int column)
{
    return Skills[line][column % SkillsOfLine];
}

std::string Term(std::string_view stem, int line, int column)
{
    return fmt::format("{}{}{}", stem, line, column % SkillsOfLine);
}

}

std::string SkillsV2::Key(int line, int column)
{
    return fmt::format("v2skill_{}_{}", line, column);
}

std::optional<SkillsV2::Cell> SkillsV2::CellOf(std::string_view key)
{
    for (int line = 0; line < Lines; ++line)
        for (int column = 0; column < Columns; ++column)
            if (key == Key(line, column))
                return Cell{line, column};
    return std::nullopt;
}

std::string SkillsV2::LineName(int line)
{
    static constexpr const char* Names[Lines] = {"NEGOTIATION", "DRIVING", "REPAIRS"};
    return Texts::Get(fmt::format("V2_SkillLine{}", line), Names[line]);
}

std::string SkillsV2::Name(int line, int column)
{
    return Texts::Get(Term("V2_SkillName", line, column), At(line, column).name) +
           (column < SkillsOfLine ? "" : " II");
}

std::string SkillsV2::Description(int line, int column)
{
    return Texts::Fill(Texts::Get(Term("V2_SkillDesc", line, column), At(line, column).description),
                       fmt::to_string(Percent(column)));
}

SpritePtr SkillsV2::Icon(int line, int column)
{
    return Sprites::Named(std::string("EconomyV2/Skills/") + At(line, column).icon);
}

int32_t SkillsV2::Percent(int column)
{
    return column < SkillsOfLine ? 1 : 2;
}

// --- what he has learnt ------------------------------------------------------------------------------------

bool SkillsV2::Owned(int line, int column)
{
    return Prefs::GetInt(Key(line, column)) == 1;
}

bool SkillsV2::Available(int line, int column)
{
    return !Owned(line, column) && (column == 0 || Owned(line, column - 1));
}

static int32_t Learnt(int line, int skill) // percent
{
    if (!EconomyService::IsV2())
        return 0;
    int32_t percent = 0;
    for (int column = skill; column < SkillsV2::Columns; column += SkillsOfLine)
        percent += SkillsV2::Owned(line, column) ? SkillsV2::Percent(column) : 0;
    return percent;
}

static double Bonus(int line, int skill)
{
    return Learnt(line, skill) / 100.0;
}

int32_t SkillsV2::BonusPercent(int line, int column)
{
    return Learnt(line, column % SkillsOfLine);
}

double SkillsV2::CashDeals()
{
    return Bonus(0, 0);
}

int32_t SkillsV2::SuccessRatePoints()
{
    return Learnt(0, 1);
}

double SkillsV2::BuyersFlow()
{
    return Bonus(0, 2);
}

double SkillsV2::Driving()
{
    return Bonus(1, 0);
}

double SkillsV2::LessDamage()
{
    return Bonus(1, 1);
}

double SkillsV2::FuelEfficiency()
{
    return Bonus(1, 2);
}

double SkillsV2::CheaperRepairs()
{
    return Bonus(2, 0);
}

double SkillsV2::FasterRepairs()
{
    return Bonus(2, 1);
}

double SkillsV2::CheaperPaint()
{
    return Bonus(2, 2);
}

// --- prizes ------------------------------------------------------------------------------------------------

static std::string RewardKey(int column)
{
    return fmt::format("v2skill_reward_{}", column);
}

bool SkillsV2::ColumnDone(int column)
{
    return Owned(0, column) && Owned(1, column) && Owned(2, column);
}

bool SkillsV2::RewardClaimed(int column)
{
    return Prefs::GetInt(RewardKey(column)) == 1;
}

static bool IsClaimable(int column)
{
    return SkillsV2::ColumnDone(column) && !SkillsV2::RewardClaimed(column);
}

bool SkillsV2::AnyRewardToClaim()
{
    for (int column = 0; column < Columns; ++column)
        if (IsClaimable(column))
            return true;
    return false;
}

int32_t SkillsV2::RewardAmount(int column)
{
    static constexpr int32_t Coins[Columns] = {16000, 0, 32000, 48000, 64000, 80000};
    return Coins[column];
}

std::string SkillsV2::RewardText(int column)
{
    const int32_t coins = RewardAmount(column);
    return coins > 0 ? Utils::FormatPrice(coins, false) + " " + Texts::Get("V2_SkillCoins", "COINS")
                     : "1 " + Texts::Get("V2_SkillWheelSpin", "WHEEL SPIN");
}

bool SkillsV2::ClaimReward(int column)
{
    if (!IsClaimable(column))
        return false;
    AllOrNothing claim;
    const EconReason reason{"skill_reward", fmt::format("skill_reward_{}", column)};
    Prefs::SetInt(RewardKey(column), 1);
    if (const int32_t coins = RewardAmount(column); coins > 0)
        AdvancedGameManager::Instance->Get(CollactableType::Money, coins, reason);
    else
        WheelTokensV2::Add(1, reason);
    claim.Keep();
    Prefs::Save();
    return true;
}
