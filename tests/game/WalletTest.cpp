// Money, gems and experience: what moves them, and what is remembered of them.
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/AllOrNothing.h"
#include "game/EconomyTesting.h"
#include "meta/XpV2.h"
#include "state/AdvancedGameManager.h"
#include "state/PlayerStats.h"

#include <limits>

using Hearthforge::AdvancedGameManager;

namespace {

class Wallet : public EconomyTesting {
protected:
    ~Wallet() override { wallet->Object().Destroy(); }

    AdvancedGameManager* wallet = SceneObject::Create("Wallet")->Add<AdvancedGameManager>();
};

TEST_F(Wallet, SpendsAndEarnsWithAReason)
{
    Log::Capture log;
    wallet->Spend(100, {"service", "repair", "car1_1"});
    EXPECT_EQ(Prefs::GetInt("Money"), 900) << "a save without money begins with some";
    EXPECT_EQ(wallet->playerValues.Money, 900);
    EXPECT_TRUE(log.Contains("economy_txn currency=coins flow=sink amount=100 balance=900 category=service "
                             "item=repair pay_ctx=car1_1"));
    wallet->SpendGems(10);
    EXPECT_EQ(Prefs::GetInt("Gems"), -10);
    wallet->Get(CollactableType::Gems, 25);
    EXPECT_EQ(wallet->playerValues.Gems, 15);
    EXPECT_TRUE(log.Contains("economy_txn currency=gems flow=source amount=25 balance=15 category=other"));
    EXPECT_FALSE(Prefs::Has("v2c_spent"));

    const size_t lines = log.Lines().size();
    wallet->Spend(0);
    EXPECT_EQ(Prefs::GetInt("Money"), 900);
    EXPECT_EQ(log.Lines().size(), lines);
}

TEST_F(Wallet, HoldsAtTheMostThatItCanCount)
{
    Prefs::SetInt("Money", std::numeric_limits<int32_t>::max() - 5);
    wallet->Get(CollactableType::Money, 1000);
    EXPECT_EQ(Prefs::GetInt("Money"), std::numeric_limits<int32_t>::max());
}

TEST_F(Wallet, GetsExperienceFromOnePlaceInTheSecondEconomy)
{
    wallet->Get(CollactableType::Experience, 50);
    XpV2::Grant(7);
    EXPECT_EQ(Prefs::GetInt("Experience"), 50);
    Play("v2");
    wallet->Get(CollactableType::Experience, 50);
    EXPECT_EQ(Prefs::GetInt("Experience"), 50);
    XpV2::Grant(7);
    EXPECT_EQ(wallet->playerValues.Experience, 57);
    wallet->Spend(300);
    EXPECT_EQ(Prefs::GetInt("v2c_spent"), 300);
}

TEST_F(Wallet, GivesAllBackWhenAPurchaseFails)
{
    Play("v2");
    Prefs::SetInt("Money", 5000);
    {
        AllOrNothing purchase;
        wallet->Spend(4000);
    }
    EXPECT_EQ(Prefs::GetInt("Money"), 5000);
    EXPECT_EQ(Prefs::GetInt("v2c_spent"), 0);
}

TEST_F(Wallet, RemembersALifeOfTrading)
{
    for (int sale = 0; sale < 3; ++sale)
        PlayerStats::RecordSale(1'000'000'000, 0);
    EXPECT_EQ(PlayerStats::SalesRevenue(), 3'000'000'000);
    EXPECT_EQ(PlayerStats::SalesProfit(), 0);
    PlayerStats::RecordSale(4000, 5000);
    EXPECT_EQ(PlayerStats::SalesProfit(), -1000);
    EXPECT_EQ(PlayerStats::BestSalePrice(), 1'000'000'000);
    PlayerStats::RecordCarBought(-5);
    PlayerStats::RecordCarBought(700);
    EXPECT_EQ(PlayerStats::MoneySpentOnCars(), 700);

    for (const char* other : {"", "refuel", "instant_refuel", "tow", "tow_rent", "inspection", "negotiation",
                              "teleport_repair"}) {
        PlayerStats::RecordService(other);
        EXPECT_FALSE(PlayerStats::CarServiced()) << other;
    }
    PlayerStats::RecordService("instant_repair");
    EXPECT_TRUE(PlayerStats::CarServiced());
}

}
