#include "meta/RedDots.h"

#include "meta/CarBonusPrefab.h"
#include "meta/RedDotConfig.h"
#include "meta/SkillData.h"
#include "meta/SkillsV2.h"
#include "meta/TasksV2.h"
#include "state/EconomyService.h"
#include "state/Progress.h"
#include "state/cars/CarsInfo.h"
#include "state/cars/OwnedCars.h"

#include <algorithm>

// --- missions ----------------------------------------------------------------------------------------------

bool RedDots::AnyTaskClaimable()
{
    if (EconomyService::IsV2())
        return std::ranges::any_of(TasksV2::Current(), &TaskInfo::CanClaim);
    const RedDotConfig* config = RedDotConfig::Instance();
    return config && std::ranges::any_of(config->tasks, &TaskInfo::CanClaim);
}

bool RedDots::CarBonusClaimable(int32_t carId)
{
    return OwnedCars::HasOwnedModel(carId) && !CarBonusPrefab::IsClaimed(carId);
}

bool RedDots::AnyCarBonusClaimable()
{
    const Hearthforge::CarsInfo* models = Hearthforge::CarsInfo::instance.Get();
    for (size_t carId = 0; models && carId < models->carinfo.size(); ++carId)
        if (CarBonusClaimable(int32_t(carId)))
            return true;
    return false;
}

// --- skills ------------------------------------------------------------------------------------------------

static bool CanLearn(const RedDotConfig::SkillRule& rule)
{
    return !SkillData::IsLearnt(rule.key) && Progress::SkillPoints.Get() >= rule.cost &&
           std::ranges::all_of(rule.needs, SkillData::IsLearnt);
}

static bool CanLearnV2(std::string_view key)
{
    const std::optional<SkillsV2::Cell> cell = SkillsV2::CellOf(key);
    return cell && Progress::SkillPoints.Get() > 0 && SkillsV2::Available(cell->line, cell->column);
}

static bool AnyToLearnV2()
{
    if (Progress::SkillPoints.Get() <= 0)
        return false;
    for (int line = 0; line < SkillsV2::Lines; ++line)
        for (int column = 0; column < SkillsV2::Columns; ++column)
            if (SkillsV2::Available(line, column))
                return true;
    return false;
}

bool RedDots::SkillAvailable(std::string_view key)
{
    if (EconomyService::IsV2())
        return CanLearnV2(key);
    const RedDotConfig* config = RedDotConfig::Instance();
    return config && std::ranges::any_of(config->skills, [key](const RedDotConfig::SkillRule& rule) {
               return rule.key == key && CanLearn(rule);
           });
}

bool RedDots::AnySkillAvailable()
{
    if (EconomyService::IsV2())
        return SkillsV2::AnyRewardToClaim() || AnyToLearnV2();
    const RedDotConfig* config = RedDotConfig::Instance();
    return config && std::ranges::any_of(config->skills, CanLearn);
}
