// Health, hunger and thirst of the player on foot.
#include "engine/prefs/Prefs.h"
#include "hud/GameCanvas.h"
#include "play/Play.h"
#include "player/HeroPlayerScript.h"
#include "state/AdvancedGameManager.h"

#include <gtest/gtest.h>

using namespace Hearthforge;

TEST(Needs, HungerWaitsForTheFirstSaleAndThirstForNobody)
{
    Play play("TestGround");
    play.RunFor(0.1f);
    HeroPlayerScript& hero = *HeroPlayerScript::Instance;
    AdvancedGameManager& game = *AdvancedGameManager::Instance;
    game.HungrinessActive = true;
    game.HungerSpeed = 20;
    play.RunFor(25); // checks at 5, 15 and 25 seconds
    EXPECT_EQ(hero.Fullness, 70);
    hero.DeactivatePlayer();
    play.RunFor(20);
    EXPECT_EQ(hero.Fullness, 70) << "frozen, he doesn't grow hungry";
    hero.ActivatePlayer();
    play.RunFor(100);
    EXPECT_EQ(hero.Fullness, 25);
    EXPECT_EQ(hero.Health, 100);

    Prefs::SetInt("CarsSold", 1);
    play.RunFor(20);
    EXPECT_EQ(hero.Fullness, 0);
    EXPECT_EQ(hero.Health, 0) << "an empty stomach is the end";

    hero.Stamina = 10;
    hero.Eat(130);
    EXPECT_EQ(hero.Fullness, 100);
    EXPECT_EQ(hero.Health, 100) << "what he carries helps as much as what he is sold";
    play.RunFor(5);
    EXPECT_GT(hero.Stamina, 20) << "he can run again";
    game.HungrinessActive = false;
    game.ThirstActive = true;
    game.ThirstSpeed = 50;
    play.RunFor(20);
    EXPECT_EQ(hero.Hydration, 0);
    EXPECT_EQ(hero.Health, 0);

    Prefs::SetInt("Money", 1000000);
    game.UpdatePlayerValues();
    Play::Call(*GameCanvas::Instance,
               "BuyHungry"); // the rescue also gives him to drink, or he would fall again
    play.RunFor(10);
    EXPECT_EQ(hero.Health, 100);
}

TEST(Needs, RestAndHealingEndAtWhatHeBeganWith)
{
    Play play("TestGround", {{"runningstamina", 1}});
    play.RunFor(0.1f);
    HeroPlayerScript& hero = *HeroPlayerScript::Instance;
    EXPECT_EQ(hero.TotalStamina, 1075);
    for (const auto& [before, after] : {std::pair(990.0f, 1040.0f), {1050.0f, 1075.0f}}) {
        hero.Stamina = before;
        hero.Rest();
        EXPECT_EQ(hero.Stamina, after);
    }
    for (const auto& [before, after] : {std::pair(40.0f, 90.0f), {80.0f, 100.0f}}) {
        hero.Health = before;
        hero.Heal();
        EXPECT_EQ(hero.Health, after);
    }
}
