// The second economy's skill tree: three lines of six skills, how much of each the player has learnt, and a
// prize for each tier of three.
#pragma once

#include "engine/core/Component.h"
#include "meta/SkillData.h"

class SkillTreeV2 final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> tiers, rewards; // rows of six
    std::vector<Ref<SceneObject>> lanes;

    std::vector<SkillData> Build(); // the skills, line by line
    void Refresh() const;
    void Claim(int column) const;

    std::string Detail(const SkillData& skill) const;       // what it does, and what the player has of it
    std::string LockedStatus(const SkillData& skill) const; // what comes before it, if anything does

private:
    void NameTier(int column) const;
    void RefreshReward(int column) const;
};
