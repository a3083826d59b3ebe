#include "meta/SkillTreeV2.h"

#include "base/Unicode.h"
#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "hud/GameCanvas.h"
#include "meta/SkillsV2.h"
#include "state/AudioManager.h"
#include "ui/Utils.h"

#include <fmt/format.h>

#include <algorithm>

KIND(SkillTreeV2, Component)
{
    FIELD(tiers);
    FIELD(rewards);
    FIELD(lanes);
}

static void Write(const SceneObject& element, std::string_view path, std::string_view text)
{
    element.FindPath(path)->Get<Label>()->SetText(text);
}

static void ShowPart(const SceneObject& element, std::string_view path, bool isShown)
{
    element.FindPath(path)->SetActive(isShown);
}

// --- building ----------------------------------------------------------------------------------------------

static SkillData MakeSkill(const SceneObject& slot, int line, int column)
{
    SkillData skill;
    skill.skillName = SkillsV2::Name(line, column);
    skill.description = SkillsV2::Description(line, column);
    skill.icon = SkillsV2::Icon(line, column);
    skill.playerPrefName = SkillsV2::Key(line, column);
    if (column > 0)
        skill.requiredSkillKeys = {SkillsV2::Key(line, column - 1)};
    skill.skillButton = slot.FindChild("Node")->Get<Button>().Get();
    return skill;
}

void SkillTreeV2::NameTier(int column) const
{
    static constexpr const char* Roman[SkillsV2::Columns] = {"I", "II", "III", "IV", "V", "VI"};
    const SceneObject& tier = *tiers->Child(size_t(column));
    Write(tier, "Tier", Texts::Fill(Texts::Get("V2_SkillTier", "TIER {0}"), Roman[column]));
    Write(tier, "Each",
          Texts::Fill(Texts::Get("V2_SkillEach", "+{0}% EACH"), fmt::to_string(SkillsV2::Percent(column))));
}

std::vector<SkillData> SkillTreeV2::Build()
{
    std::vector<SkillData> skills;
    for (int line = 0; line < SkillsV2::Lines; ++line) {
        const SceneObject& lane = *lanes.at(size_t(line));
        Write(lane, "Name", SkillsV2::LineName(line));
        for (int column = 0; column < SkillsV2::Columns; ++column)
            skills.push_back(MakeSkill(*lane.FindChild("Skills")->Child(size_t(column)), line, column));
    }
    for (int column = 0; column < SkillsV2::Columns; ++column) {
        NameTier(column);
        rewards->Child(size_t(column))->FindPath("Claim")->Get<Button>()->onClick.Add(this, [this, column] {
            Claim(column);
        });
    }
    return skills;
}

// --- how far the player has come ---------------------------------------------------------------------------

void SkillTreeV2::Refresh() const
{
    for (int line = 0; line < SkillsV2::Lines; ++line) {
        int owned = 0;
        for (int column = 0; column < SkillsV2::Columns; ++column)
            owned += SkillsV2::Owned(line, column);
        const SceneObject& lane = *lanes.at(size_t(line));
        Write(lane, "Count",
              Texts::Fill(Texts::Get("V2_SkillUnlockedCount", "{0} / 6 UNLOCKED"), fmt::to_string(owned)));
        lane.FindPath("Way/Track/Fill")
            ->Get<Picture>()
            ->SetFillAmount(float(std::max(0, owned - 1)) / (SkillsV2::Columns - 1));
    }
    for (int column = 0; column < SkillsV2::Columns; ++column)
        RefreshReward(column);
}

void SkillTreeV2::RefreshReward(int column) const
{
    constexpr float ClaimedAlpha = 0.5f;
    const SceneObject& card = *rewards->Child(size_t(column));
    const int32_t coins = SkillsV2::RewardAmount(column);
    const bool isClaimed = SkillsV2::RewardClaimed(column);
    const bool isClaimable = !isClaimed && SkillsV2::ColumnDone(column);
    int owned = 0;
    for (int line = 0; line < SkillsV2::Lines; ++line)
        owned += SkillsV2::Owned(line, column);

    ShowPart(card, "Coins", coins > 0);
    ShowPart(card, "Wheel", coins <= 0);
    Write(card, "Amount", coins > 0 ? Utils::FormatPrice(coins, false) : "1");
    Write(card, "Unit",
          coins > 0 ? Texts::Get("V2_SkillCoins", "COINS") : Texts::Get("V2_SkillWheelSpin", "WHEEL SPIN"));
    Write(card, "Progress",
          isClaimed ? Texts::Get("V2_SkillClaimed", "CLAIMED")
                    : Texts::Fill(Texts::Get("V2_SkillProgress", "{0} / 3 SKILLS"), fmt::to_string(owned)));
    ShowPart(card, "Unit", !isClaimable);
    ShowPart(card, "Progress", !isClaimable);
    ShowPart(card, "Claim", isClaimable);
    ShowPart(card, "Gold edge", isClaimable);
    card.Get<CanvasGroup>()->SetAlpha(isClaimed ? ClaimedAlpha : 1);
}

void SkillTreeV2::Claim(int column) const
{
    if (!SkillsV2::ClaimReward(column))
        return;
    const std::string text = Texts::Get("V2_SkillRewardClaimed", "Reward claimed: {0}");
    Hearthforge::GameCanvas::Instance->Show_Warning_Not(Texts::Fill(text, SkillsV2::RewardText(column)),
                                                        true);
    Hearthforge::AudioManager::Click();
    Refresh();
}

// --- about one of them -------------------------------------------------------------------------------------

std::string SkillTreeV2::Detail(const SkillData& skill) const
{
    const std::optional<SkillsV2::Cell> cell = SkillsV2::CellOf(skill.playerPrefName);
    if (!cell)
        return skill.description;
    const int32_t now = SkillsV2::BonusPercent(cell->line, cell->column);
    std::string bonus = fmt::format("+{}%", now);
    if (!skill.IsOwned())
        bonus += fmt::format("\u00A0\u00A0\u2192\u00A0\u00A0+{}%",
                             now + SkillsV2::Percent(cell->column)); // in one line
    return fmt::format("{}\n\n<color=#C8F02A>{}  {}</color>", skill.description,
                       Texts::Get("V2_SkillYourBonus", "YOUR BONUS"), bonus);
}

std::string SkillTreeV2::LockedStatus(const SkillData& skill) const
{
    const std::optional<SkillsV2::Cell> cell = SkillsV2::CellOf(skill.playerPrefName);
    if (!cell || cell->column == 0)
        return "";
    return Texts::Fill(Texts::Get("V2_SkillFirst", "UNLOCK {0} FIRST"),
                       ToUpper(SkillsV2::Name(cell->line, cell->column - 1)));
}
