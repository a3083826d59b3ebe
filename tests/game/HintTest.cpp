// Small helps for beginners, and what the second economy calls differently.
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextField.h"
#include "hud/GameCanvas.h"
#include "meta/DealershipNameV2.h"
#include "meta/FirstUseHint.h"
#include "meta/OkButtonsV2.h"
#include "play/Play.h"
#include "player/items/ItemHint.h"
#include "player/items/ItemScript.h"
#include "ui/panels/PanelId.h"
#include "world/DealershipDoor.h"
#include "world/ObjectOutline.h"

#include <gtest/gtest.h>

using namespace Hearthforge;

TEST(Hints, MarkABedUntilHeHasSleptInOne)
{
    Play play("Gameplay");
    play.RunFor(1);
    const SceneObject* bed = nullptr;
    for (const ItemScript* item : Find::All<ItemScript>())
        if (item->itemType == ItemType::Bed)
            bed = &item->Object();
    EXPECT_TRUE(bed->Get<ObjectOutline>()->Highlighted());
    FirstUseHint::MarkUsed(ItemType::Bed);
    play.RunFor(0.1f);
    EXPECT_FALSE(bed->Get<ObjectOutline>()->Highlighted());
    EXPECT_FALSE(bed->Get<FirstUseHint>());
}

// In the first economy it isn't later than six before the first sale.
TEST(Hints, PromiseNoBedtimeWhileTheClockWaitsForANewcomer)
{
    Play play("Gameplay", {{"DayTime", 64000.0f}});
    play.RunFor(1);
    const ItemScript& bed = *ItemScript::FirstOf(ItemType::Bed)->Get<ItemScript>();
    EXPECT_EQ(HintFor(bed), "From 20:00");
    play.RunFor(10);
    EXPECT_EQ(HintFor(bed), "After today's task");
}

TEST(Hints, SayOkWhereASecondEconomysPopupOnlyTellsSomething)
{
    Play play("TestGround", {{"EconomyVariant", "v2"}});
    SceneObject* panel = SceneObject::Create("Panel");
    const auto add = [panel](const char* text) {
        Label* label = SceneObject::Create("Text", panel)->Add<Label>();
        label->SetText(text);
        return label;
    };
    const Label *close = add(" close "), *sentence = add("Close the door");
    OkButtonsV2::Relabel(PanelId::PausePopup, *panel);
    EXPECT_EQ(close->Text(), " close ");
    OkButtonsV2::Relabel(PanelId::Panel_CarSold, *panel);
    EXPECT_EQ(close->Text(), "OK");
    EXPECT_EQ(sentence->Text(), "Close the door");
}

TEST(DealershipName, IsChangedOnTheLaptopOrLeftAsItIs)
{
    Play play("Gameplay", {{"EconomyVariant", "v2"}});
    play.RunFor(2);
    const auto rename = [&play](const char* typed, const char* button) {
        DealershipNameV2::OpenRename();
        play.RunFor(0.5f);
        GameCanvas::Instance->ChooseNamePopup.Instance()->GetBelow<TextField>()->SetText(typed);
        if (button)
            EXPECT_TRUE(play.Press(button));
        else
            play.PressKey(Key::Escape);
        play.RunFor(0.5f);
        EXPECT_FALSE(GameCanvas::Instance->ChooseNamePopup.activeSelf());
        return DealershipDoor::Instance->DealershipNames.front()->Text();
    };
    EXPECT_EQ(rename("  Wheels & More ", "SaveDealershipName"), "Wheels & More");
    EXPECT_EQ(Prefs::GetText("DealershipName"), "Wheels & More");
    EXPECT_EQ(rename("Something else", nullptr), "Wheels & More");
}
