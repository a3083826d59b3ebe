// From the first start through five days, by what the screen says alone: wherever the newcomer doesn't know
// how to go on, the game has failed to tell him.
#include "play/Newcomer.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "hud/GameCanvas.h"
#include "play/Play.h"

#include <gtest/gtest.h>

class NewcomersJourney : public testing::TestWithParam<const char*> {};

TEST_P(NewcomersJourney, LeadsThroughFiveDays)
{
    Play play("FirstStartScene", {{"FirstStart", {}},
                                  {"DealershipName", {}},
                                  {"JunkyardUnlocked", {}},
                                  {"v2_tut_step", {}},
                                  {"EconomyVariant", GetParam()}});
    play.RunFor(0.5f);
    play.Click(*Find::Object("Terms")->FindPath("Plate/Go"));
    ASSERT_TRUE(play.WaitUntil([] { return bool(Hearthforge::GameCanvas::Instance); }, 60));
    play.RunFor(3);
    Newcomer newcomer(play);
    EXPECT_TRUE(newcomer.LiveUntil(5)) << newcomer.diary;
    EXPECT_GE(Prefs::GetInt("CarsSold"), 3) << newcomer.diary;
}

INSTANTIATE_TEST_SUITE_P(InBothEconomies, NewcomersJourney, testing::Values("v1", "v2"),
                         [](const auto& tested) { return std::string(tested.param); });
