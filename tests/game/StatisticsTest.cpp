// The statistics that open from the HUD.
#include "engine/content/Content.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "play/Play.h"
#include "state/PlayerStats.h"
#include "state/PlayerStatsPopup.h"
#include "ui/menus/PausePopup.h"

#include <gtest/gtest.h>

TEST(Statistics, OpenWithTheirNewsAndCountVouchers)
{
    Play play("Street", {{"EconomyVariant", "v2"},
                         {"Experience", 60},
                         {"Money", 36000},
                         {"v2_vouchers_paint", 4},
                         {"Stats_SalesRevenue", "3000000000"},
                         {"TaskNegociation", 2},
                         {"TaskNegociationBuyer", 3}});
    PlayerStats::RecordSale(4000, 5000);
    SceneObject* hud = &Hearthforge::GameCanvas::Instance->Object();
    SceneObject* button = Content::Template("parts/stats_button")->Instantiate(hud);
    SceneObject* dot = button->FindChild("New");
    play.RunFor(0.1f);
    EXPECT_TRUE(dot->IsActive());

    ASSERT_TRUE(play.Press("Open"));
    EXPECT_FALSE(dot->IsActive());
    PlayerStatsPopup* popup = Find::First<PlayerStatsPopup>();
    EXPECT_EQ(popup->moneyText->Text(), "36.000");
    EXPECT_EQ(popup->revenueText->Text(), "3.000.004.000");
    EXPECT_EQ(popup->profitText->Text(), "-1.000");
    EXPECT_EQ(popup->servicesTexts[3]->Text(), "5");
    std::string passes;
    popup->Object().FindPath("Plate/Passes")->ForEachChild([&passes](SceneObject& row) {
        if (row.IsActive())
            passes += row.Name() + row.GetBelow<Label>()->Text() + " ";
    });
    EXPECT_EQ(passes, "Repairx0 PaintV2x4 CarWashx0 ");

    ASSERT_TRUE(play.Press("Close"));
    EXPECT_FALSE(popup->IsActiveAndEnabled());
    Prefs::SetInt("CarsSold", 1);
    play.RunFor(1.1f);
    EXPECT_TRUE(dot->IsActive());
}

TEST(Statistics, CloseAloneWhenTheyWereOpenedFromThePause)
{
    Play play("Gameplay");
    play.RunFor(1);
    play.PressKey(Key::Escape);
    play.RunFor(1.5f);
    Prefs::SetInt("PlayerLevel", 25);
    ASSERT_TRUE(play.Press("Open"));
    EXPECT_EQ(Find::First<PlayerStatsPopup>()->experienceText->Text(), "MAX");
    Prefs::SetInt("PlayerLevel", 0);
    play.RunFor(0.5f);
    for (const bool isLeft : {false, true}) {
        play.PressKey(Key::Escape);
        play.RunFor(1);
        EXPECT_FALSE(Find::First<PlayerStatsPopup>());
        EXPECT_EQ(Find::First<PausePopup>() == nullptr, isLeft);
    }
}
