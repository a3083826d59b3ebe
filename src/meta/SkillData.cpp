#include "meta/SkillData.h"

#include "engine/prefs/Prefs.h"

#include <algorithm>

bool SkillData::IsLearnt(std::string_view key)
{
    return Prefs::GetInt(key) == 1;
}

bool SkillData::CanUnlock() const
{
    return std::ranges::all_of(requiredSkillKeys, IsLearnt);
}
