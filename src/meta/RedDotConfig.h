// The first economy's tasks, and what its skills cost and need: assets/records/RedDotConfig.xml.
#pragma once

#include "meta/TaskInfo.h"

#include <string_view>
#include <vector>

struct RedDotConfig {
    struct SkillRule {
        std::string key;  // 1 in the save: learnt
        int32_t cost = 1; // skill points
        std::vector<std::string> needs;
    };
    std::vector<TaskInfo> tasks;
    std::vector<SkillRule> skills;

    static const RedDotConfig* Instance(); // none without its record
};
