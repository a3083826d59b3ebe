#include "meta/SkillTreeManager.h"

#include "base/Unicode.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Taps.h"
#include "hud/HudPart.h"
#include "meta/Deeds.h"
#include "meta/RedDot.h"
#include "meta/RedDotConfig.h"
#include "meta/SkillConnectorView.h"
#include "meta/SkillNodeView.h"
#include "meta/SkillTreeV2.h"
#include "startup/Analytics/Telemetry.h"
#include "state/EconomyService.h"
#include "state/Progress.h"
#include "state/Till.h"

#include <fmt/format.h>

#include <algorithm>

RECORD(SkillData)
{
    FIELD(skillName);
    FIELD(description);
    FIELD(icon);
    FIELD(skillButton);
    FIELD(playerPrefName);
}
KIND(SkillTreeManager, Component)
{
    FIELD(skillInfo);
    FIELD(selectedSkillIcon);
    FIELD(selectedSkillName);
    FIELD(selectedSkillDescription);
    FIELD(upgradeCostText);
    FIELD(selectedSkillStatus);
    FIELD(selectedSkillStatusBg);
    FIELD(skillPointsText);
    FIELD(upgradeButton);
    FIELD(skills);
    FIELD(v1Tree);
    FIELD(v2View);
    OPERATION(UpgradeSelectedSkill);
}

void SkillTreeManager::OnCreated()
{
    const bool isV2 = EconomyService::IsV2();
    v1Tree->SetActive(!isV2);
    v2View->Object().SetActive(isV2);
    if (isV2)
        skills = v2View->Build();
    else
        TakeRules();
    for (const SkillData& skill : skills)
        PrepareNode(skill);
    connectors = Object().GetAllBelow<SkillConnectorView>(true);
}

void SkillTreeManager::PrepareNode(const SkillData& skill)
{
    const SceneObject& node = skill.skillButton->Object();
    node.Get<SkillNodeView>()->icon->SetSprite(skill.icon);
    node.Get<RedDot>()->key = skill.playerPrefName;
    node.Parent()->FindChild("Label")->Get<Label>()->SetText(ToUpper(Texts::GetOrTerm(skill.skillName)));
    skill.skillButton->onClick.Add(this, [this, &skill] { SelectSkill(skill); });
}

// The red dots ask for them, too, so the page doesn't tell them again.
void SkillTreeManager::TakeRules()
{
    const RedDotConfig* config = RedDotConfig::Instance();
    for (SkillData& skill : skills) {
        if (!config)
            return;
        const auto rule =
            std::ranges::find(config->skills, skill.playerPrefName, &RedDotConfig::SkillRule::key);
        if (rule == config->skills.end())
            continue;
        skill.cost = rule->cost;
        skill.requiredSkillKeys = rule->needs;
    }
}

void SkillTreeManager::OnEnabled()
{
    RefreshAllSkillVisuals();
    RefreshSkillPointsUI();
    RefreshUpgradeButton();
    skillInfo->SetActive(selectedSkill);
}

// --- choosing and learning ---------------------------------------------------------------------------------

void SkillTreeManager::SelectSkill(const SkillData& skill)
{
    selectedSkill = &skill;
    selectedSkillIcon->SetSprite(skill.icon);
    selectedSkillName->SetText(Texts::GetOrTerm(skill.skillName));
    Describe(skill);
    skillInfo->SetActive(true);
    Taps::Rest(&upgradeButton->Object());
    RefreshUpgradeButton();
    RefreshAllSkillVisuals();
}

void SkillTreeManager::UpgradeSelectedSkill()
{
    if (!selectedSkill)
        return;
    const SkillData& skill = *selectedSkill;
    const auto pay = [&skill] {
        if (skill.IsOwned() || !skill.CanUnlock() || Progress::SkillPoints.Get() < skill.cost)
            return false;
        Progress::SkillPoints.Raise(-skill.cost);
        return true;
    };
    if (!Hearthforge::Till::Redeem(pay, [&skill] {
            Prefs::SetInt(skill.playerPrefName, 1);
            Deeds::Count(Deeds::SkillLearnt);
        }))
        return;
    Telemetry::SkillUnlocked(skill.playerPrefName, Progress::SkillPoints.Get());
    Log::Info("Unlocked Skill: {}", skill.skillName);
    RefreshSkillPointsUI();
    RefreshUpgradeButton();
    RefreshAllSkillVisuals();
    Describe(skill);
}

// --- what the page shows -----------------------------------------------------------------------------------

void SkillTreeManager::Describe(const SkillData& skill) const
{
    selectedSkillDescription->SetText(EconomyService::IsV2() ? v2View->Detail(skill)
                                                             : Texts::GetOrTerm(skill.description));
}

void SkillTreeManager::RefreshAllSkillVisuals() const
{
    for (const SkillData& skill : skills)
        skill.skillButton->Get<SkillNodeView>()->SetState(skill.IsOwned(), skill.CanUnlock(),
                                                          &skill == selectedSkill);
    for (const SkillConnectorView* connector : connectors)
        if (connector->Object().IsActiveItself())
            connector->Refresh();
    if (EconomyService::IsV2())
        v2View->Refresh();
}

void SkillTreeManager::RefreshSkillPointsUI() const
{
    skillPointsText->SetText(fmt::to_string(Progress::SkillPoints.Get()));
}

void SkillTreeManager::RefreshUpgradeButton() const
{
    if (!selectedSkill)
        return upgradeButton->SetInteractable(false);
    const bool owned = selectedSkill->IsOwned(), unlocked = selectedSkill->CanUnlock();
    const bool enoughPoints = Progress::SkillPoints.Get() >= selectedSkill->cost;
    upgradeButton->SetInteractable(unlocked && enoughPoints && !owned);
    RefreshSelectedSkillStatus(owned, unlocked, enoughPoints);
}

static constexpr Color Rgb(int red, int green, int blue)
{
    return {float(red) / 255, float(green) / 255, float(blue) / 255, 1};
}

void SkillTreeManager::RefreshSelectedSkillStatus(bool owned, bool unlocked, bool enoughPoints) const
{
    constexpr float BackgroundAlpha = 0.18f;
    struct Status {
        std::string text;
        Color color;
    };
    const auto status = [&]() -> Status {
        if (owned)
            return {Texts::GetOrTerm("UNLOCKED"), Rgb(110, 224, 74)};
        if (!unlocked) {
            const std::string first = EconomyService::IsV2() ? v2View->LockedStatus(*selectedSkill) : "";
            return {first.empty() ? Texts::GetOrTerm("LOCKED") : first, Rgb(120, 136, 170)};
        }
        if (enoughPoints)
            return {Texts::GetOrTerm("AVAILABLE"), Rgb(63, 195, 255)};
        return {Texts::GetOrTerm("NOT ENOUGH SKILL POINTS"), Rgb(255, 170, 60)};
    }();
    const int32_t cost = selectedSkill->cost;
    const char* price = cost == 1 ? "SPEND {0} SKILL POINT" : "SPEND {0} SKILL POINTS";
    upgradeCostText->SetText(owned ? status.text
                                   : Texts::Fill(Texts::GetOrTerm(price), fmt::to_string(cost)));
    selectedSkillStatus->SetText(status.text);
    selectedSkillStatus->SetColor(status.color);
    selectedSkillStatusBg->SetColor(status.color);
    selectedSkillStatusBg->SetAlpha(BackgroundAlpha);
}
