#include "meta/SkillsV2.h"

#include "base/Rounding.h"
#include "engine/prefs/Prefs.h"
#include "state/EconomyService.h"

#include <fmt/format.h>

static constexpr int SkillsOfLine = 3; // each with a first and a second level

static bool Owned(int line, int column)
{
    return Prefs::GetInt(fmt::format("v2skill_{}_{}", line, column)) == 1;
}

static double Bonus(int line, int skill)
{
    if (!EconomyService::IsV2())
        return 0;
    return (Owned(line, skill) ? 0.01 : 0) + (Owned(line, skill + SkillsOfLine) ? 0.02 : 0);
}

double SkillsV2::CashDeals()
{
    return Bonus(0, 0);
}

int32_t SkillsV2::SuccessRatePoints()
{
    return int32_t(RoundHalfToEven(Bonus(0, 1) * 100));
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

bool SkillsV2::Owned(int /*line*/, int /*column*/)
{
    return false;
}
