// An evening at the auction hall, from the ticket to the way home.
#include "economy/EconomyProfileV2.h"
#include "economy/MarketV2.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "market/AuctionBidding.h"
#include "market/AuctionLotV2.h"
#include "market/AuctionSpot.h"
#include "market/AuctionSystem.h"
#include "packages/store/StoreService.h"
#include "play/Experienced.h"
#include "player/HeroPlayerScript.h"
#include "player/TargetPointer.h"
#include "state/GlobalFunctions.h"
#include "state/cars/OwnedCar.h"
#include "state/cars/OwnedCars.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/panels/PanelHandle.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

using namespace Hearthforge;

static int32_t AuctionDay(bool isOpen)
{
    const Economy::EconomyProfileV2 profile;
    int32_t day = 8;
    while (Economy::MarketV2::IsOpen(profile, Economy::MarketLocation::Auction, day, 18) != isOpen)
        ++day;
    return day;
}

static Play::Save SaveFor(const char* economy, int32_t money, int32_t day = AuctionDay(true))
{
    return Experienced(economy, {{"Money", money},
                                 {"Gems", 500},
                                 {"PlayerLevel", 16},
                                 {"Experience", 100000},
                                 {"LastLevelPopupShown", 200},
                                 {"Day", day},
                                 {"DayTime", 18 * 3600.0f},
                                 {"AuctionUnlocked", 1},
                                 {"GarageTuningUnlocked", 1}});
}

static void WalkToTheEntrance(Play& play)
{
    play.RunFor(2);
    const SceneObject& spot = AuctionSpot::instance->Object();
    HeroPlayerScript::Instance->StandAt(spot.Position() + Vec3(0, 0.5f, 0), 0);
    play.RunFor(1);
}

static AuctionSystem& Hall()
{
    return *AuctionSpot::instance->AuctionSystemObj;
}

// He bids whenever somebody else leads, up to so many times for a car.
static void BidUpTo(Play& play, int times)
{
    ASSERT_TRUE(play.WaitUntil([] { return Hall().biddingActive; }, 10));
    int32_t own = 0;
    ASSERT_TRUE(play.WaitUntil(
        [&] {
            if (Hall().biddingActive && Hall().currentBid != own && times-- > 0) {
                Hall().PlayerBid(3);
                own = Hall().currentBid;
            }
            return !Hall().biddingActive;
        },
        200));
}

static const std::string& News()
{
    return Find::Object("NotificationBand")->FindPath("Slot/Pill/Title")->Get<Label>()->Text();
}

// Who has made the last bid that is on the list, counted from below.
static std::string Bidder(int before)
{
    const SceneObject& bids = *AuctionBidding::Find()->bidHistoryParent;
    const int row = bids.ChildCount() - 1 - before;
    return row < 0 ? "" : bids.Child(row)->FindChild("Name")->Get<Label>()->Text();
}

TEST(Auction, SellsWhatThePlayerWinsAndNothingElse)
{
    for (const char* economy : {"v1", "v2"})
        EXPECT_TRUE(Play::InOwnProcess([economy] {
            Play play("Gameplay", SaveFor(economy, 90'000'000));
            WalkToTheEntrance(play);
            const int32_t ticket = AuctionSpot::GoldPrice();
            ASSERT_TRUE(play.Press("BuyAuctionEntryGold"));
            play.RunFor(0.5f);
            Hall().StartNow(); // he is inside already
            const int32_t entered = Prefs::GetInt("Money");
            EXPECT_EQ(entered, 90'000'000 - ticket);
            StoreService::UseTestStore(false); // nobody sells him coins
            ASSERT_TRUE(play.WaitUntil([] { return Hall().biddingActive; }, 10));
            Prefs::SetInt("Money", Hall().currentBid);
            Hall().PlayerBid(0);
            const bool mayBid = economy == std::string_view("v1"); // it asks for the money when he has won
            EXPECT_EQ(Hall().currentBid > Prefs::GetInt("Money"), mayBid);
            Prefs::SetInt("Money", entered);

            BidUpTo(play, 100);
            ASSERT_TRUE(play.WaitUntil(
                [] { return PanelHandle(PanelId::Panel_CarPurchasedAuction).activeInHierarchy(); }, 1));
            const int32_t paid = entered - Prefs::GetInt("Money");
            EXPECT_GE(paid, Hall().startingBid);
            EXPECT_EQ(OwnedCars::Ids().size(), 1u);
            play.PressKey(Key::Escape);

            bool isTold = false;
            ASSERT_TRUE(play.WaitUntil(
                [&isTold] {
                    EXPECT_TRUE(Bidder(0).empty() || Bidder(0) != Bidder(1)) << "he outbids himself";
                    isTold = isTold || News().starts_with("Sold to " + Bidder(0) + " for ");
                    return !Hall().IsRunning();
                },
                200))
                << "three cars go to others";
            EXPECT_TRUE(isTold);
            play.RunFor(2);
            EXPECT_EQ(OwnedCars::Ids().size(), 1u);
            EXPECT_EQ(entered - Prefs::GetInt("Money"), paid);
            EXPECT_TRUE(HeroPlayerScript::Instance->Object().IsActive());
            EXPECT_FALSE(GameCanvas::Instance->isPaused);
            EXPECT_TRUE(OwnedCar(OwnedCars::Ids()[0]).Has(CarKeys::PositionZ)) << "it stands before the hall";
        })) << economy;
}

TEST(Auction, LeadsToEachCarThatWaitsBeforeTheHall)
{
    Play::Save save = SaveFor("v2", 90'000'000);
    save.push_back({"DayTime", 12 * 3600.0f});
    Play play("Gameplay", save);
    WalkToTheEntrance(play);
    ASSERT_TRUE(play.Press("BuyAuctionEntryGold"));
    for (int won = 0; won < 2; ++won) {
        BidUpTo(play, 100);
        play.RunFor(2);
        play.PressKey(Key::Escape);
    }
    ASSERT_TRUE(play.WaitUntil([] { return Hall().biddingActive; }, 10));
    Hall().Leave();
    play.RunFor(1);
    ShowroomParkingSpots& yard = *ShowroomParkingSpots::instance;
    const std::vector<SceneObject*> cars = yard.GetOwnedCars();
    ASSERT_EQ(cars.size(), 2u);
    yard.ParkNewCar(*cars[0]);
    HeroPlayerScript::Instance->StandAt(cars[0]->Position() + Vec3(3, 0.5f, 0), 0);
    EXPECT_TRUE(play.WaitUntil([&] { return TargetPointer::Instance->PointedTarget.Get() == cars[1]; }, 5));
    yard.ParkNewCar(*cars[1]);
    EXPECT_TRUE(play.WaitUntil([&] { return TargetPointer::Instance->PointedTarget.Get() != cars[1]; }, 5));
}

// An errand sends him there.
TEST(Auction, SellsACarToWhoeverCanJustWinOne)
{
    Play play("Gameplay", SaveFor("v2", 0));
    WalkToTheEntrance(play);
    int32_t enough = 0;
    while (!AuctionLotV2::CanWinAny(enough))
        enough += 500;
    Prefs::SetInt("Money", enough);
    ASSERT_TRUE(play.Press("BuyAuctionEntryGold"));
    int32_t bid = 0;
    ASSERT_TRUE(play.WaitUntil(
        [&] {
            if (Hall().biddingActive && std::exchange(bid, Hall().currentBid) == bid) {
                play.RunFor(2);
                if (bid == Hall().currentBid) // the others are silent
                    Hall().PlayerBid(0);
                bid = Hall().currentBid;
            }
            PanelHandle(PanelId::Panel_CarPurchasedAuction).SetActive(false);
            return !Hall().IsRunning();
        },
        300));
    EXPECT_EQ(OwnedCars::Ids().size(), 1u);
}

TEST(Auction, CanBeLeftByWhoeverDoesNotLead)
{
    Play play("Gameplay", SaveFor("v1", 90'000'000));
    WalkToTheEntrance(play);
    ASSERT_TRUE(play.Press("BuyAuctionEntryGold"));
    ASSERT_TRUE(play.WaitUntil([] { return Hall().biddingActive; }, 10));
    ASSERT_TRUE(play.Press("Bid5Percent"));
    EXPECT_EQ(AuctionSpot::GoldPrice(), 0) << "his ticket holds if the game ends now";
    const int32_t own = Hall().currentBid;
    play.Press("Bid5Percent");
    Hall().PlayerBid(0);
    EXPECT_EQ(Hall().currentBid, own) << "he bids against nobody";
    play.PressKey(Key::Escape);
    EXPECT_TRUE(Hall().IsRunning()) << "his bid binds him";
    ASSERT_TRUE(play.WaitUntil([&] { return Hall().currentBid != own; }, 3));
    for (int press = 0; press < 2; ++press) {
        play.PressKey(Key::Escape);
        play.RunFor(0.5f);
        EXPECT_TRUE(Hall().IsRunning()) << "his ticket would be gone";
    }
    play.PressKey(Key::Escape);
    play.RunFor(0.5f);
    ASSERT_TRUE(play.Press("Leave"));
    play.RunFor(1);
    EXPECT_GT(AuctionSpot::GoldPrice(), 0);
    EXPECT_FALSE(Hall().IsRunning());
    EXPECT_FALSE(GameCanvas::Instance->isPaused);
    EXPECT_EQ(OwnedCars::Ids().size(), 0u);
}

TEST(Auction, LetsGoOfACarThatThePlayerCannotTake)
{
    std::string sixCars;
    for (int i = 1; i <= 6; ++i)
        sixCars += fmt::format("car3_{},", i);
    struct Case {
        const char* why;
        int32_t money;
        std::string cars;
    };
    for (const Case& each : {Case{"no money", 0, ""}, Case{"a full yard", 90'000'000, sixCars}})
        EXPECT_TRUE(Play::InOwnProcess([&each] {
            Play::Save save = SaveFor("v1", GlobalFunctions::AuctionGoldPrice + each.money);
            save.insert(save.end(), {{"MyGarageCars", each.cars}, {"GarageCarIdCounter", 6}});
            Play play("Gameplay", save);
            WalkToTheEntrance(play);
            const size_t owned = OwnedCars::Ids().size();
            EXPECT_EQ(News() == "Parking full", each.money > 0) << "he hears it before he pays";
            ASSERT_TRUE(play.Press("BuyAuctionEntryGold"));
            ASSERT_TRUE(play.WaitUntil([] { return Hall().biddingActive; }, 10));
            play.RunFor(0.1f);
            const SceneObject& dearest = AuctionBidding::Find()->bidTexts.back()->Object();
            EXPECT_EQ(CanvasGroup::Of(dearest).alpha < 1, each.money == 0) << "what he can't pay glows";
            BidUpTo(play, 100);
            const PanelHandle question = PanelId::AuctionSkipBuyCar;
            ASSERT_TRUE(play.WaitUntil([&] { return question.activeInHierarchy(); }, 1));
            play.RunFor(1);
            if (each.money == 0)
                play.PressKey(Key::Escape); // the store
            play.RunFor(1);
            EXPECT_EQ(play.Press("BuyCar"), each.money == 0) << "only the store can help him";
            play.RunFor(1);
            EXPECT_TRUE(question.activeInHierarchy()) << "nothing has changed";
            for (int popups = 0; popups < 6 && question.activeInHierarchy(); ++popups) {
                play.PressKey(Key::Escape); // the store and its offer first
                play.RunFor(1);
            }
            ASSERT_TRUE(play.WaitUntil([] { return Hall().biddingActive; }, 10)) << "the next car is up";
            EXPECT_EQ(OwnedCars::Ids().size(), owned);
            EXPECT_EQ(Prefs::GetInt("Money"), each.money);
        })) << each.why;
}

TEST(Auction, IsClosedOnOtherDaysAndToBeginners)
{
    struct Case {
        const char* economy;
        int32_t level, day;
        bool isOpen;
    };
    for (const Case& each : {Case{"v2", 16, AuctionDay(false), false}, Case{"v2", 3, AuctionDay(true), false},
                             Case{"v1", 16, AuctionDay(false), true}, Case{"v1", 3, AuctionDay(true), false}})
        EXPECT_TRUE(Play::InOwnProcess([&each] {
            Play::Save save = SaveFor(each.economy, 100'000, each.day);
            save.push_back({"PlayerLevel", each.level});
            save.push_back({"Experience", 0});
            save.push_back({"AuctionUnlocked", {}});
            Play play("Gameplay", save);
            WalkToTheEntrance(play);
            EXPECT_EQ(GameCanvas::Instance->AuctionStartPopup.activeInHierarchy(), each.isOpen);
        })) << each.economy
            << " on day " << each.day << " at level " << each.level;
}

TEST(Auction, IsOpenedEarlierForGemsInTheFirstEconomy)
{
    Play::Save save = SaveFor("v1", 100'000);
    save.insert(save.end(), {{"PlayerLevel", 3}, {"Experience", 0}, {"AuctionUnlocked", {}}});
    Play play("Gameplay", save);
    WalkToTheEntrance(play);
    play.RunFor(1);
    ASSERT_TRUE(play.Press("BuyAndClosePopup"));
    play.RunFor(1);
    EXPECT_EQ(Prefs::GetInt("Gems"), 250);
    EXPECT_TRUE(GameCanvas::Instance->AuctionStartPopup.activeInHierarchy()) << "he stands at the entrance";
}
