// What skills cost, need and do, and how the player learns them on their page.
#include "engine/core/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "game/EconomyTesting.h"
#include "hud/GameCanvas.h"
#include "meta/RedDots.h"
#include "meta/SkillTreeManager.h"
#include "meta/SkillTreeV2.h"
#include "meta/SkillsV2.h"
#include "play/Experienced.h"
#include "state/cars/WheelTokensV2.h"
#include "ui/menus/UpgradeMenu.h"

using Hearthforge::GameCanvas;

namespace {

class Skills : public EconomyTesting {
protected:
    Skills() { Play("v2"); }

    static void Learn(int line, int column) { Prefs::SetInt(SkillsV2::Key(line, column), 1); }
};

TEST_F(Skills, AreLearntFromLeftToRight)
{
    EXPECT_TRUE(SkillsV2::Available(1, 0));
    EXPECT_FALSE(SkillsV2::Available(1, 1));
    EXPECT_FALSE(RedDots::AnySkillAvailable()) << "there are no points";
    Prefs::SetInt("SkillPoints", 1);
    EXPECT_TRUE(RedDots::AnySkillAvailable());
    Learn(1, 0);
    EXPECT_FALSE(SkillsV2::Available(1, 0));
    EXPECT_TRUE(SkillsV2::Available(1, 1));
    EXPECT_TRUE(RedDots::SkillAvailable("v2skill_1_1"));
    for (const char* key : {"v2skill_1_2", "v2skill_1", "v2skill_3_0", "v2skill_1_1_0", "repairprice5"})
        EXPECT_FALSE(RedDots::SkillAvailable(key)) << key;
}

TEST_F(Skills, AreWorthMoreWithTheSecondLevel)
{
    Learn(2, 3);
    EXPECT_DOUBLE_EQ(SkillsV2::CheaperRepairs(), 0.02);
    Learn(2, 0);
    EXPECT_DOUBLE_EQ(SkillsV2::CheaperRepairs(), 0.03);
    EXPECT_EQ(SkillsV2::BonusPercent(2, 3), 3);
    Prefs::SetInt(SkillsV2::Key(0, 1), 2);
    EXPECT_EQ(SkillsV2::SuccessRatePoints(), 0);
    Play("v1");
    EXPECT_EQ(SkillsV2::CheaperRepairs(), 0);
}

class SkillPage : public testing::TestWithParam<const char*> {};

TEST_P(SkillPage, TakesOnePointForOneSkill)
{
    Play play("Gameplay", Experienced(GetParam(), {{"SkillPoints", 1}}));
    play.RunFor(1);
    UpgradeMenu::Open(UpgradeMenu::SkillsPageIndex);
    play.RunFor(1);
    SkillTreeManager& page = *GameCanvas::Instance->UpgradeMenuObj.GetComponentInChildren<SkillTreeManager>();
    EXPECT_FALSE(page.upgradeButton->IsInteractable());
    EXPECT_FALSE(page.skillInfo->IsActive());

    play.Click(page.skills[1].skillButton->Object());
    EXPECT_FALSE(page.upgradeButton->IsInteractable()) << "the one before it comes first";
    play.Click(page.skills[0].skillButton->Object());
    EXPECT_EQ(page.selectedSkillStatus->Text(), "AVAILABLE");
    for (int press = 0; press < 2; ++press)
        Play::Call(page, "UpgradeSelectedSkill");
    EXPECT_EQ(Prefs::GetInt(page.skills[0].playerPrefName), 1);
    EXPECT_EQ(Prefs::GetInt("SkillPoints"), 0);

    play.Click(page.skills[1].skillButton->Object());
    EXPECT_EQ(page.selectedSkillStatus->Text(), "NOT ENOUGH SKILL POINTS");
    Play::Call(page, "UpgradeSelectedSkill");
    EXPECT_NE(Prefs::GetInt(page.skills[1].playerPrefName), 1);
}

INSTANTIATE_TEST_SUITE_P(InBothEconomies, SkillPage, testing::Values("v1", "v2"),
                         [](const auto& tested) { return std::string(tested.param); });

TEST(SkillTier, PaysItsPrizeOnce)
{
    Play play(
        "Gameplay",
        Experienced("v2", {{"v2skill_0_0", 1}, {"v2skill_1_0", 1}, {"v2skill_0_1", 1}, {"v2skill_1_1", 1}}));
    play.RunFor(1);
    EXPECT_FALSE(SkillsV2::ClaimReward(0));
    Prefs::SetInt("v2skill_2_0", 1);
    Prefs::SetInt("v2skill_2_1", 1);
    const int32_t money = Prefs::GetInt("Money");
    EXPECT_TRUE(SkillsV2::AnyRewardToClaim());
    for (const int column : {0, 1, 0, 1})
        SkillsV2::ClaimReward(column);
    EXPECT_EQ(Prefs::GetInt("Money"), money + 16000);
    EXPECT_EQ(WheelTokensV2::Count(), 1);
    EXPECT_FALSE(SkillsV2::AnyRewardToClaim());
}

TEST(SkillTier, KeepsTurnsOfThePrizeWheel)
{
    Play play(
        "Gameplay",
        Experienced("v2",
                    {{"v2skill_0_1", 1}, {"v2skill_1_1", 1}, {"v2skill_2_1", 1}, {"v2_wheel_tokens", 3}}));
    play.RunFor(1);
    UpgradeMenu::Open(UpgradeMenu::SkillsPageIndex);
    play.RunFor(1);
    GameCanvas::Instance->UpgradeMenuObj.GetComponentInChildren<SkillTreeV2>()->Claim(1);
    EXPECT_EQ(WheelTokensV2::Count(), 4) << "until there is one";
}

}
