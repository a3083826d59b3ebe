// The page where the player spends his skill points. Each economy has a tree of its own.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "meta/SkillData.h"

class Label;
class Picture;
class SkillConnectorView;
class SkillTreeV2;

class SkillTreeManager final : public Component {
    MEMBERS_BY_NAME

public:
    // About the skill that he has chosen
    Ref<SceneObject> skillInfo;
    Ref<Picture> selectedSkillIcon;
    Ref<Label> selectedSkillName, selectedSkillDescription;
    Ref<Label> upgradeCostText;
    Ref<Label> selectedSkillStatus;
    Ref<Picture> selectedSkillStatusBg;

    Ref<Label> skillPointsText;
    Ref<Button> upgradeButton;

    std::vector<SkillData> skills; // the template's are those of the first economy
    Ref<SceneObject> v1Tree;
    Ref<SkillTreeV2> v2View;

    void SelectSkill(const SkillData& skill);
    void UpgradeSelectedSkill();

protected:
    void OnCreated() override;
    void OnEnabled() override;

private:
    void TakeRules();
    void PrepareNode(const SkillData& skill);
    void Describe(const SkillData& skill) const;
    void RefreshAllSkillVisuals() const;
    void RefreshSkillPointsUI() const;
    void RefreshUpgradeButton() const;
    void RefreshSelectedSkillStatus(bool owned, bool unlocked, bool enoughPoints) const;

    const SkillData* selectedSkill = nullptr; // one of the list, which keeps its length
    std::vector<SkillConnectorView*> connectors;
};
