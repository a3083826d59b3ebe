// A newcomer's first deal in the first economy, as he plays it with keys and mouse: he finds a car in the
// village, bargains, drives it home, comes back another day and sells it. Every number is checked.
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Random.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/PrefFile.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Slider.h"
#include "hud/GameCanvas.h"
#include "packages/traffic/RoadNetwork.h"
#include "packages/vehicle/CarController.h"
#include "play/Driver.h"
#include "play/Play.h"
#include "play/Walker.h"
#include "player/HeroPlayerScript.h"
#include "player/TargetPointer.h"
#include "player/items/ItemScript.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/OwnedCars.h"
#include "town/InsideDealershipCollider.h"
#include "trading/BuyerChatControl.h"
#include "trading/BuyerController.h"
#include "trading/BuyerPanelStatsChat.h"
#include "trading/BuyerPutOnSale.h"
#include "trading/ChatControl.h"
#include "trading/KeyHandover.h"
#include "trading/PanelStatsChat.h"
#include "trading/ParkingSpot.h"
#include "trading/SellerCarSpawn.h"
#include "trading/ShowroomParkingSpots.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace Hearthforge;

namespace {

constexpr int32_t GemsAtFirst = 30;
constexpr int32_t Spot = 2;

// One start of the game, from the save that the one before has left.
class Session {
public:
    explicit Session(const std::filesystem::path& folder, const Play::Save& save = {})
        : play("Gameplay", save, false, folder)
    {
        play.RunFor(3); // until his eyes are open
    }

    void BuyInTheVillage()
    {
        SellerCarSpawn& seller = *Find::Object("Seller A")->Get<SellerCarSpawn>();
        HeroPlayerScript::Instance->StandAt(seller.Object().PointToWorld({0, 0, 30}), 0);
        ASSERT_TRUE(play.WaitUntil([&] { return seller.HasCarForSale(); }, 60));
        car = seller.car_container;
        CarInfoRandomizer& info = *car->Get<CarInfoRandomizer>();
        info.damage = 2;
        info.dirty = 1;
        info.paintAndRust = 2;
        info.carFuel = 80;
        info.carMileage = 20000;
        info.carNormalPrice = info.carRealPriceGold = 10000;

        ASSERT_TRUE(walker.GoTo(seller.Object().PointToWorld({0, 0, 1.6f}), 1));
        ASSERT_TRUE(walker.Use(seller.Object()));
        PanelStatsChat& talk = *hud.Panel_CarSeller->GetBelow<PanelStatsChat>(true);
        const ChatControl& chat = *talk.Chat->Get<ChatControl>();
        const auto hasAnswered = [&chat] { return chat.step == ChatControl::Step::OptionsShown; };
        ASSERT_TRUE(play.WaitUntil(hasAnswered, 10));
        EXPECT_EQ(talk.deal.askingPrice, 10000);

        ASSERT_TRUE(play.Press("showPanelCarInspection"));
        play.RunFor(0.5f);
        ASSERT_TRUE(play.Press("UseFreeInspectionCar"));
        EXPECT_TRUE(info.carHasBeenInspected);
        EXPECT_EQ(Prefs::GetInt("FreeInspections"), 0);
        play.RunFor(0.5f);

        ASSERT_TRUE(play.Press("showPanelPreBargain"));
        play.RunFor(0.5f);
        talk.BargainSlider->SetValue(9600);
        play.RunFor(1.2f); // he reads what the offer costs
        ASSERT_TRUE(WaitInLuck([this] { return play.Press("SaveBargainPrice"); }));
        ASSERT_TRUE(play.WaitUntil(hasAnswered, 10));
        ASSERT_EQ(talk.deal.askingPrice, 9600);
        play.RunFor(1);
        ASSERT_TRUE(play.Press("BuyCar"));
        EXPECT_EQ(Prefs::GetInt("Money"), 26400);
        play.RunFor(1);
        ASSERT_TRUE(play.Press("SetActive")); // the popup's only button
        EXPECT_TRUE(play.WaitUntil(&KeyHandover::Busy, 3));
        EXPECT_TRUE(play.WaitUntil([] { return !KeyHandover::Busy(); }, 15));
    }

    void DriveHome()
    {
        ASSERT_TRUE(walker.GoTo(car->PointToWorld({-2.2f, 0, 0}), 1));
        ASSERT_TRUE(walker.Use(*car));
        const float height = car->Position().y;
        float highest = height;
        play.SetFrame(0.2f); // it takes a moment
        ASSERT_TRUE(play.Press("EnterCar"));
        for (int i = 0; i < 10; ++i) {
            play.RunFor(0.2f);
            highest = std::max(highest, car->Position().y);
        }
        play.SetFrame(Play::Frame);
        EXPECT_LT(highest, height + 0.05f) << "it jumps";
        CarController* controller = CarController::ActivePlayerCar.Get();
        ASSERT_EQ(controller, car->Get<CarController>().Get());
        Driver driver(play, *controller);
        const ParkingSpot& spot = *ShowroomParkingSpots::instance->GetSpotById(Spot);
        const Vec3 place = spot.Object().Position();
        const bool arrives =
            driver.GoTo({{-111, 10.2f, 157}, {-107, 10.2f, 166}, {place.x, 10.2f, 170}, place});
        ASSERT_TRUE(arrives) << driver.trouble;
        ASSERT_TRUE(play.Press("ExitCar"));
        play.RunFor(1);
        EXPECT_EQ(spot.currentCar, car);
        EXPECT_TRUE(ShowroomParkingSpots::IsAtYard(*car));
        EXPECT_TRUE(InsideDealershipCollider::instance->isPlayerInside) << "or nobody offers him buyers";
        const Vec3 beside = car->PointToLocal(HeroPlayerScript::Instance->Object().Position());
        EXPECT_NEAR(beside.x, -1.7f, 0.4f) << "at the driver's door";
    }

    void PutOnSale()
    {
        ShowroomParkingSpots& yard = *ShowroomParkingSpots::instance;
        ASSERT_EQ(yard.GetOwnedCars().size(), 1u);
        car = yard.GetOwnedCars().front();
        EXPECT_EQ(yard.GetSpotOf(*car), yard.GetSpotById(Spot));
        const CarInfoRandomizer& info = *car->Get<CarInfoRandomizer>();
        EXPECT_EQ(info.damage, 2);
        EXPECT_EQ(info.dirty, 1);
        EXPECT_EQ(info.paintAndRust, 2);
        EXPECT_EQ(info.carMileage, 20000);

        const SceneObject& sign = *Find::Object("Slap");
        ASSERT_TRUE(walker.GoTo(sign.PointToWorld({0, -1.5f, 2}), 1));
        ASSERT_TRUE(walker.Use(sign));
        EXPECT_TRUE(yard.DealershipOpen);

        ASSERT_TRUE(walker.GoTo(car->PointToWorld({-2.2f, 0, 0}), 1));
        ASSERT_TRUE(walker.Use(*car));
        ASSERT_TRUE(play.Press("Show_Panel_PutOnSale"));
        play.RunFor(1.6f); // he reads the price
        hud.PanelPutOnSale->Get<BuyerPutOnSale>()->BargainSlider->SetValue(11000);
        ASSERT_TRUE(play.Press("PutOnSaleCar"));
        EXPECT_TRUE(info.isOnSale);
    }

    void Sell()
    {
        ASSERT_TRUE(play.WaitUntil([this] { return BuyerController::WaitingAt(*car); }, 120));
        const SceneObject& buyer = BuyerController::WaitingAt(*car)->Object();
        EXPECT_TRUE(play.WaitUntil([&] { return TargetPointer::Instance->PointedTarget == &buyer; }, 10));
        ASSERT_TRUE(walker.GoTo(buyer.Position(), 2));
        ASSERT_TRUE(walker.Use(buyer));
        BuyerPanelStatsChat& talk = *hud.Panel_CarBuyer->Get<BuyerPanelStatsChat>();
        const auto hasAnswered = [&talk] {
            return talk.BuyerChat().step == BuyerChatControl::Step::OptionsShown;
        };
        ASSERT_TRUE(play.WaitUntil(hasAnswered, 10));
        ASSERT_EQ(talk.deal.askingPrice, 11000) << "a cheap car is taken without a word";
        play.RunFor(1);
        ASSERT_TRUE(play.Press("SellCar"));
        EXPECT_EQ(Prefs::GetInt("Money"), 37400);
        EXPECT_FALSE(car);
        play.RunFor(1);
        ASSERT_TRUE(play.Press("SetActive"));
        EXPECT_TRUE(play.WaitUntil(&BuyerController::AnyInSaleFinale, 3));
        play.RunFor(2);
        EXPECT_TRUE(play.WaitUntil([] { return !BuyerController::AnyInSaleFinale(); }, 30));
        EXPECT_FALSE(Clock::IsGameStopped()) << "something came between them";
    }

    // Whatever chance decides meanwhile, it decides for the player.
    bool WaitInLuck(const std::function<bool()>& hasAnswered)
    {
        const bool answers = play.WaitUntil(
            [&] {
                Random::Shared().Script({0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0});
                return hasAnswered();
            },
            10);
        Random::Shared().Script({});
        return answers;
    }

    Play play;
    Walker walker{play};
    GameCanvas& hud = *GameCanvas::Instance;
    Ref<SceneObject> car;
};

}

TEST(FirstEconomy, BeginsWithAProfit)
{
    std::string name = std::filesystem::temp_directory_path() / "deal-XXXXXX";
    const std::filesystem::path folder = mkdtemp(name.data());
    ASSERT_TRUE(Play::InOwnProcess([&] {
        Session bought(folder,
                       {{"Money", 36000}, {"Gems", GemsAtFirst}, {"FreeInspections", 1}, {"RemoveAds", 1}});
        bought.BuyInTheVillage();
        if (!testing::Test::HasFatalFailure())
            bought.DriveHome();
    }));
    ASSERT_TRUE(Play::InOwnProcess([&] {
        Session sold(folder);
        sold.PutOnSale();
        if (!testing::Test::HasFatalFailure())
            sold.Sell();
    }));

    {
        PrefFile save(folder / "save.db");
        ASSERT_EQ(save.Open(), PrefOpening::Ready);
        const PrefValues& left = save.Contents();
        EXPECT_EQ(left.at("Money"), PrefValue(37400));
        EXPECT_EQ(left.at("Gems"), PrefValue(GemsAtFirst + 20));
        EXPECT_EQ(left.at("Experience"), PrefValue(20));
        constexpr std::string_view Price = "carSalePrice_";
        const auto price =
            std::ranges::find_if(left, [=](const auto& each) { return each.first.starts_with(Price); });
        ASSERT_TRUE(price != left.end());
        const std::string id = price->first.substr(Price.size());
        for (const auto& [key, value] : left)
            EXPECT_TRUE(key == price->first || key.find(id) == std::string::npos) << key;
    }
    std::filesystem::remove_all(folder);
}
