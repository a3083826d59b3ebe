// A skill of the tree: what it is called and does, its button, and what it takes to learn it.
#pragma once

#include "engine/core/Ref.h"
#include "engine/ui/Sprite.h"

#include <string>
#include <string_view>
#include <vector>

class Button;

struct SkillData {
    std::string skillName;
    std::string description;
    SpritePtr icon;
    Ref<Button> skillButton;
    std::string playerPrefName; // its key in the save
    int32_t cost = 1;           // skill points
    std::vector<std::string> requiredSkillKeys;

    static bool IsLearnt(std::string_view key);

    bool IsOwned() const { return IsLearnt(playerPrefName); }
    bool CanUnlock() const; // all that comes before it is learnt
};
