// What the player and the man at the fence owe each other.
#include "player/homeless/HomelessJob.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "game/EconomyTesting.h"
#include "state/AdvancedGameManager.h"

namespace {

class HomelessPay : public EconomyTesting {
protected:
    ~HomelessPay() override { wallet->Object().Destroy(); }

    Hearthforge::AdvancedGameManager* wallet =
        SceneObject::Create("Wallet")->Add<Hearthforge::AdvancedGameManager>();
};

TEST_F(HomelessPay, HopesForTheSameGiftAllDay)
{
    const int32_t gifts[] = {90, 90, 100, 100, 50, 50, 60, 60, 70, 70};
    for (int32_t day = 1; day <= 10; ++day) {
        Prefs::SetInt("Day", day);
        EXPECT_EQ(HomelessJob::GiftAmount(), gifts[day - 1]) << "on day " << day;
    }
    Log::Capture log;
    Prefs::SetInt("Money", 200);
    Prefs::SetInt("CarsSold", 1); // or his money would be kept for his first car
    EXPECT_FALSE(HomelessJob::GaveToday());
    HomelessJob::Give(70);
    EXPECT_EQ(Prefs::GetInt("Money"), 130);
    EXPECT_TRUE(log.Contains("homeless_action action=gift amount=70 day=10"));
    EXPECT_TRUE(HomelessJob::GaveToday());
    Prefs::SetInt("Day", 11);
    EXPECT_FALSE(HomelessJob::GaveToday());
}

TEST_F(HomelessPay, IsPaidAtNightAsFarAsTheMoneyGoes)
{
    HomelessJob::OnPieceThrownAway(100);
    EXPECT_EQ(HomelessJob::SalaryOwed(), 20);
    EXPECT_EQ(HomelessJob::PiecesSinceReport(), 1);

    struct Case {
        int32_t money, owed, paid;
    };
    for (const Case& each : {Case{30, 45, 30}, {500, 45, 45}, {-10, 45, 0}, {500, 0, 0}}) {
        Prefs::SetInt("Money", each.money);
        Prefs::SetInt(HomelessJob::SalaryOwedKey, each.owed);
        Prefs::SetInt(HomelessJob::PiecesKey, 3);
        const HomelessJob::Night night = HomelessJob::PaySalary();
        EXPECT_EQ(night.salary, each.paid);
        EXPECT_EQ(night.pieces, 3);
        EXPECT_EQ(Prefs::GetInt("Money"), each.money - each.paid);
        EXPECT_EQ(HomelessJob::SalaryOwed(), each.owed - each.paid) << "the rest stays owed";
        EXPECT_EQ(HomelessJob::PiecesSinceReport(), 0);
    }
}

TEST_F(HomelessPay, FindsNewLitterOnceADayAndLivesInTheFirstEconomy)
{
    EXPECT_FALSE(HomelessJob::Present()) << "he comes on the second day";
    Prefs::SetInt("Day", 1);
    EXPECT_TRUE(HomelessJob::Present());
    EXPECT_TRUE(HomelessJob::TakeLitterRefill());
    EXPECT_FALSE(HomelessJob::TakeLitterRefill());
    Prefs::SetInt("Day", 2);
    EXPECT_TRUE(HomelessJob::TakeLitterRefill());
    Play("v2");
    EXPECT_FALSE(HomelessJob::Present());
}

}
