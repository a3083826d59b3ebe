// The laptop in the office: cars that are bought there, those that sellers keep, a client's requests, and the
// way back out of it.
#include "economy/EconomyProfileV2.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "market/LaptopBuyV2.h"
#include "market/LaptopManager.h"
#include "market/LocalCarListElement.h"
#include "market/MyCarElement.h"
#include "market/OnlineCarListElement.h"
#include "market/OrdersV2.h"
#include "play/Play.h"
#include "player/FirstPersonController.h"
#include "player/HeroPlayerScript.h"
#include "startup/Ads/AdsManager.h"
#include "state/EconomyService.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarLoader.h"
#include "state/cars/OwnedCars.h"
#include "trading/SellerCarSpawn.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/menus/UpgradeMenu.h"
#include "ui/panels/MultipleSelection_Panel.h"
#include "world/DayNightManager.h"
#include "world/DealershipDoor.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>

using namespace Hearthforge;

namespace {

int32_t Money()
{
    return Prefs::GetInt("Money");
}

class Laptop {
public:
    explicit Laptop(const Play::Save& save = {}, const std::filesystem::path& folder = {})
        : play("Gameplay", WithWork(save), false, folder)
    {
        play.RunFor(1);
        Open();
    }

    void Open()
    {
        hud.LaptopPopup.SetActive(true);
        play.RunFor(2); // it logs in
    }

    bool Watch(const std::function<void()>& advert)
    {
        AdsManager::Instance().InitAds();
        play.RunFor(2);
        advert();
        play.RunFor(7);
        const bool isClosed = play.Press("Close");
        play.RunFor(0.5f);
        return isClosed;
    }

    template <class Row>
    std::vector<Row*> Rows() const
    {
        play.RunFor(0.1f);
        return Find::All<Row>();
    }

    static bool CanWalk() { return FirstPersonController::Instance->IsEnabled(); }

    mutable Play play;
    GameCanvas& hud = *GameCanvas::Instance;

private:
    static Play::Save WithWork(const Play::Save& save)
    {
        Play::Save whole{{"CarsSold", 1},        {"Gems", 50},
                         {"PlayerLevel", 12},    {"LastLevelPopupShown", 200},
                         {"AuctionUnlocked", 1}, {"GarageTuningUnlocked", 1},
                         {"DayTime", 36000.0f},  {"Experience", 100000}};
        whole.insert(whole.end(), save.begin(), save.end());
        return whole;
    }
};

Play::Save SecondEconomy(Play::Save more)
{
    Play::Save save{{"EconomyVariant", "v2"},
                    {"EconomySaveId", "0123456789abcdef0123456789abcdef"},
                    {"v2_tut_step", 16},
                    {"Day", 5},
                    {"Money", 60000}};
    save.insert(save.end(), more.begin(), more.end());
    return save;
}

}

TEST(Laptop, KeepsTheDaysCarsOverARestart)
{
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "laptop-test";
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    EXPECT_TRUE(Play::InOwnProcess([&] {
        Laptop laptop({{"Day", 3}, {"Money", 100000}}, folder);
        ASSERT_TRUE(laptop.play.Press("ShowMarketPlace"));
        auto rows = laptop.Rows<OnlineCarListElement>();
        ASSERT_EQ(rows.size(), 10u);
        EXPECT_EQ(rows[0]->currentCarId, 0) << "a newcomer can afford the first one";
        const int32_t price = rows[0]->NewCarPrice;
        rows[0]->BuyCar();
        rows[0]->BuyCar();
        laptop.play.RunFor(1);
        EXPECT_EQ(Money(), 100000 - price);
        EXPECT_EQ(Prefs::GetInt("Gems"), 50);
        EXPECT_EQ(OwnedCars::Ids(), std::vector<std::string>{"car0_1"});
        EXPECT_EQ(Prefs::GetInt("carInitialBuyPrice_car0_1"), price);
        EXPECT_TRUE(ShowroomParkingSpots::instance->IsCarInDealershipArea(*rows[0]->car_container));
        EXPECT_EQ(laptop.Rows<OnlineCarListElement>().size(), 9u);
        Prefs::Store().CommitNow();
    }));
    EXPECT_TRUE(Play::InOwnProcess([&] {
        Laptop laptop({}, folder);
        const std::string kept = Prefs::GetText("OnlineCarList");
        ASSERT_TRUE(laptop.play.Press("ShowMarketPlace"));
        EXPECT_EQ(laptop.Rows<OnlineCarListElement>().size(), 9u);
        EXPECT_EQ(Prefs::GetText("OnlineCarList"), kept);
        ASSERT_TRUE(laptop.Watch([&] { laptop.play.Press("RefreshOnlineCarList"); }));
        EXPECT_NE(Prefs::GetText("OnlineCarList"), kept);
        EXPECT_EQ(laptop.Rows<OnlineCarListElement>().size(), 10u);
    }));
    EXPECT_TRUE(Play::InOwnProcess([&] {
        Laptop laptop({{"Day", 4}, {"OnlineCarList", "1,2,3;damaged"}}, folder);
        ASSERT_TRUE(laptop.play.Press("ShowMarketPlace"));
        EXPECT_EQ(laptop.Rows<OnlineCarListElement>().size(), 10u);
        EXPECT_EQ(Prefs::GetInt("OnlineCarListDay"), 4);
    }));
    std::filesystem::remove_all(folder);
}

TEST(Laptop, LeadsToASellerWhoHasKeptHisCar)
{
    Laptop laptop({{"Money", 300}});
    ASSERT_TRUE(laptop.play.Press("ShowMarketPlace"));
    ASSERT_TRUE(laptop.play.Press("ShowLocalCarsList"));
    const auto listed = [&] {
        std::vector<int32_t> models;
        for (const LocalCarListElement* row : laptop.Rows<LocalCarListElement>())
            models.push_back(row->currentCarId);
        return models;
    };
    const std::vector<int32_t> first = listed();
    const auto ratings = [&] {
        std::string said;
        for (const LocalCarListElement* row : laptop.Rows<LocalCarListElement>())
            said += row->CarConditionTxt->Text() + ", " + row->CarRatingTxt->Text() + "\n";
        return said;
    };
    const std::string said = ratings();
    ASSERT_TRUE(laptop.play.Press("ShowOnlineCarList"));
    ASSERT_TRUE(laptop.play.Press("ShowLocalCarsList"));
    EXPECT_NE(ratings(), said) << "they are praised anew each time";
    ASSERT_TRUE(laptop.Watch([&] { laptop.play.Press("RefreshLocalCarList"); }));
    EXPECT_NE(listed(), first) << "an advert brings others";

    const LocalCarListElement& row = *laptop.Rows<LocalCarListElement>().at(0);
    const int32_t promised = row.currentCarId;
    const SellerCarSpawn& seller = *row.LookAtTarget->Get<SellerCarSpawn>();
    ASSERT_TRUE(laptop.play.Press("OpenTeleportPopup"));
    ASSERT_TRUE(laptop.play.Press("BuyTeleport"));
    EXPECT_EQ(Money(), 0);
    EXPECT_FALSE(laptop.hud.LaptopPopup.activeInHierarchy());
    EXPECT_TRUE(Laptop::CanWalk());
    EXPECT_LT(glm::distance(HeroPlayerScript::Instance->Object().Position(), seller.Object().Position()), 4);
    ASSERT_TRUE(laptop.play.WaitUntil(
        [&] {
            CarLoader::LoadSync(seller.carName);
            HeroPlayerScript::Instance->StandAt(HeroPlayerScript::Instance->Object().Position(),
                                                float(Prefs::GetInt("turn") * 20));
            Prefs::SetInt("turn", Prefs::GetInt("turn") + 1); // no car appears before his eyes
            return seller.HasCarForSale();
        },
        30));
    EXPECT_EQ(seller.car_container->Get<CarCustomization>()->CarId, promised);
}

TEST(Laptop, OffersThreeCarsInTheSecondEconomy)
{
    Laptop laptop(SecondEconomy({}));
    ASSERT_TRUE(laptop.play.Press("ShowBuyCarsV2"));
    const std::vector<Economy::LaptopCarV2> cars = LaptopBuyV2::Cars();
    ASSERT_EQ(cars.size(), 3u);
    EXPECT_FALSE(Prefs::Has("OnlineCarList")) << "that is the first economy's";
    laptop.play.RunFor(0.5f);
    const Ref<SceneObject> soldOut = LaptopManager::Current->soldOut;
    EXPECT_FALSE(soldOut->IsActive());

    ASSERT_TRUE(laptop.Watch([] { LaptopBuyV2::WatchDiscount(1, [] {}); }));
    const int32_t price = LaptopBuyV2::PriceNow(cars[1], 1);
    EXPECT_NEAR(price, 0.85 * cars[1].Price(), 10);
    EXPECT_TRUE(LaptopBuyV2::Buy(1));
    EXPECT_FALSE(LaptopBuyV2::Buy(1));
    EXPECT_FALSE(LaptopBuyV2::Buy(0)) << "one press buys one car";
    EXPECT_EQ(Money(), 60000 - price);
    EXPECT_EQ(Prefs::GetInt("v2c_spent"), price);
    EXPECT_EQ(OwnedCars::Ids().size(), 1u);

    laptop.play.RunFor(0.5f);
    Prefs::SetInt("Money", cars[2].Price() - 1);
    EXPECT_FALSE(LaptopBuyV2::Buy(2));
    EXPECT_EQ(OwnedCars::Ids().size(), 1u);
    Prefs::SetInt("Money", 2 * cars[2].Price());
    EXPECT_TRUE(LaptopBuyV2::Buy(2));
    laptop.play.RunFor(0.5f);
    EXPECT_TRUE(LaptopBuyV2::Buy(0));
    EXPECT_EQ(Money(), cars[2].Price() - cars[0].Price());
    Play::Call(*LaptopManager::Current, "ShowBuyCarsV2");
    laptop.play.RunFor(0.5f);
    EXPECT_TRUE(soldOut->IsActive()) << "or the page is empty";

    ASSERT_TRUE(laptop.Watch([] { LaptopBuyV2::Refresh([] {}); }));
    EXPECT_EQ(Prefs::GetInt("v2_laptop_refresh"), 1);
    EXPECT_FALSE(LaptopBuyV2::Bought(0));
}

TEST(Laptop, TakesAClientsRequest)
{
    const std::string state = "0;0;0;0;0;14400;0;20000;0,0,0,0,0,0,0,0;0,0,0,0,0,0,0,0";
    Laptop laptop(SecondEconomy({{"v2_request_order", "norvik_fjord|200000|9000"},
                                 {"v2_request_count", 1},
                                 {"MyGarageCars", "car3_1,"},
                                 {"GarageCarIdCounter", 1},
                                 {"v2_state_car3_1", state}}));
    const auto& catalog = EconomyService::Catalog();
    const Economy::CarModelDefV2& wanted = *Economy::CarCatalogV2::FindByCarId(catalog, 3);
    const double now = 5 * 24 * 60 + 10 * 60;
    const std::string offered = LaptopBuyV2::Cars()[0].car.model->id;
    Prefs::SetText("v2_request_order", fmt::format("{}|999999|{}", offered, now + 600));
    LaptopBuyV2::Refresh([] {});
    EXPECT_EQ(LaptopBuyV2::Cars()[0].car.model->id, offered) << "it would be gone without a word";
    ASSERT_TRUE(laptop.Watch([] { LaptopBuyV2::Refresh([] {}); }));
    EXPECT_EQ(Prefs::GetInt("v2_laptop_refresh"), 1);

    const std::string tired = LaptopBuyV2::Cars()[0].car.model->id;
    Prefs::SetText("v2_request_order", fmt::format("{}|1|{}", tired, now + 600));
    ASSERT_TRUE(laptop.play.Press("ShowBuyCarsV2"));
    EXPECT_TRUE(std::ranges::any_of(Find::All<Label>(), [](const Label* label) {
        return label->Text() == "Too many km for your special client";
    })) << "he would buy it for nothing";

    Prefs::SetText("v2_request_order", fmt::format("{}|200000|{}", wanted.id, now + 600));
    ASSERT_TRUE(laptop.play.Press("ShowEmail"));
    const double left = OrdersV2::HoursLeft(*OrdersV2::Current());
    OrdersV2::Extend();
    EXPECT_NEAR(OrdersV2::HoursLeft(*OrdersV2::Current()), left + 5, 0.1);

    CarLoader::LoadSync("car3_1");
    ASSERT_TRUE(laptop.play.WaitUntil([] { return OrdersV2::BestMatch(*OrdersV2::Current()).car; }, 10));
    const OrdersV2::Match shown = OrdersV2::BestMatch(*OrdersV2::Current());
    DayNightManager::Instance->time += 3600;
    ASSERT_LT(OrdersV2::BestMatch(*OrdersV2::Current()).payout, shown.payout) << "it has got dustier";
    const int32_t money = Money();
    EXPECT_EQ(OrdersV2::Deliver(shown), shown.payout);
    EXPECT_FALSE(OrdersV2::Deliver(shown));
    EXPECT_EQ(Money(), money + shown.payout);
    EXPECT_TRUE(OwnedCars::Ids().empty());
    EXPECT_EQ(Prefs::GetInt("v2c_requests"), 1);
    EXPECT_FALSE(OrdersV2::Current()) << "the next one takes a few days";

    Prefs::SetText("v2_request_next", "0");
    ASSERT_TRUE(OrdersV2::Current());
    EXPECT_TRUE(OrdersV2::TakeNewFlag());
    EXPECT_FALSE(OrdersV2::TakeNewFlag());
    Prefs::SetText("v2_request_order", fmt::format("{}|200000|{}", wanted.id, now - 600));
    EXPECT_FALSE(OrdersV2::Current()) << "nobody has delivered in time";
}

TEST(Laptop, SellsTheCarsOfTheYard)
{
    struct Case {
        Play::Save save;
        bool opens;
    };
    for (const Case& each : {Case{{}, true}, Case{{{"DayTime", 84000.0f}}, false},
                             Case{{{"TotalTaxes", 500}, {"TaxesDaysPassed", 3}}, false}}) {
        EXPECT_TRUE(Play::InOwnProcess([&] {
            Play::Save save = SecondEconomy({{"MyGarageCars", "car3_1,"}, {"GarageCarIdCounter", 1}});
            save.insert(save.end(), each.save.begin(), each.save.end());
            Laptop laptop(save);
            CarLoader::LoadSync("car3_1");
            laptop.play.RunFor(1);
            UpgradeMenu::Open(UpgradeMenu::MyCarsPageIndex);
            laptop.play.RunFor(1);
            laptop.hud.UpgradeMenuObj.GetComponent<QorMenu::MultipleSelection_Panel>()->SelectPanel(0);
            laptop.play.RunFor(1);
            const CanvasGroup& menu = *laptop.hud.UpgradeMenuObj.GetComponent<CanvasGroup>();
            ASSERT_TRUE(laptop.play.Press("PutOnSale"));
            EXPECT_EQ(ShowroomParkingSpots::instance->DealershipOpen, each.opens);
            EXPECT_EQ(menu.Alpha(), each.opens ? 0 : 1) << "he sees the car that he sells";
            if (!each.opens)
                return;
            ASSERT_TRUE(laptop.play.Press("PutOnSaleCar"));
            laptop.play.RunFor(0.1f);
            EXPECT_EQ(menu.Alpha(), 1);
            const MyCarElement& row = *laptop.Rows<MyCarElement>().at(0);
            const CarInfoRandomizer& car = *row.currentCar->Get<CarInfoRandomizer>();
            EXPECT_TRUE(car.isOnSale);
            ASSERT_TRUE(laptop.play.Press("PutOnSale"));
            EXPECT_TRUE(car.isOnSale) << "it looks like a label";
            laptop.play.RunFor(0.5f);
            ASSERT_TRUE(laptop.play.Press("TakeOffSale"));
            EXPECT_FALSE(car.isOnSale);
            ShowroomParkingSpots::instance->MoveCarTo(*row.currentCar, {17, 11, 24}, Space::Yaw(0));
            laptop.play.RunFor(0.1f);
            EXPECT_FALSE(laptop.play.Press("PutOnSale"));
            EXPECT_TRUE(row.CarYearTxt->Text().ends_with("Bring it to your yard first."));
            ASSERT_TRUE(laptop.play.Press("OpenTeleportPopup"));
            EXPECT_TRUE(laptop.hud.Panel_CarOptions->IsActive());
        }));
    }
}

TEST(Laptop, ListsACarLeftBesideTheSpotsBeforeThoseElsewhere)
{
    Laptop laptop(SecondEconomy({{"MyGarageCars", "car3_1,car3_2,"}, {"GarageCarIdCounter", 2}}));
    laptop.play.RunFor(1);
    ShowroomParkingSpots& yard = *ShowroomParkingSpots::instance;
    ASSERT_EQ(yard.GetOwnedCars().size(), 2u);
    yard.MoveCarTo(*yard.GetOwnedCars()[0], {17, 11, 24}, Space::Yaw(0));
    yard.MoveCarTo(*yard.GetOwnedCars()[1], {-78, 10.3f, 177}, Space::Yaw(0));
    laptop.play.RunFor(0.5f);
    UpgradeMenu::Open(UpgradeMenu::MyCarsPageIndex);
    laptop.play.RunFor(1);
    EXPECT_EQ(laptop.Rows<MyCarElement>().at(0)->currentCar, yard.GetOwnedCars()[1]);
}

// Its question went with it: the row that it was about is another one now.
TEST(Laptop, ListsTheCarsAgainForWhoeverHasGoneToOne)
{
    Laptop laptop({{"MyGarageCars", "car3_1,"}, {"GarageCarIdCounter", 1}, {"Money", 5000}});
    laptop.hud.LaptopPopup.SetActive(false);
    laptop.play.RunFor(1);
    ShowroomParkingSpots& yard = *ShowroomParkingSpots::instance;
    yard.MoveCarTo(*yard.GetOwnedCars().at(0), {17, 11, 24}, Space::Yaw(0));
    for (const bool isFar : {true, false}) {
        UpgradeMenu::Open(UpgradeMenu::MyCarsPageIndex);
        laptop.play.RunFor(1);
        ASSERT_TRUE(laptop.play.Press("OpenTeleportPopup"));
        laptop.play.RunFor(1);
        EXPECT_EQ(laptop.play.Press("BuyTeleport"), isFar);
    }
}

// The shop is shut after a restart, and what was on sale waits for its door.
TEST(Laptop, OpensTheShopForAllCarsThatHaveAPrice)
{
    Play play("Gameplay", {{"CarsSold", 1},
                           {"MyGarageCars", "car3_1,"},
                           {"GarageCarIdCounter", 1},
                           {"carSalePrice_car3_1", 9000}});
    const ShowroomParkingSpots& yard = *ShowroomParkingSpots::instance;
    ASSERT_TRUE(play.WaitUntil([&yard] { return !yard.GetOwnedCars().empty(); }, 10));
    play.RunFor(1);
    EXPECT_TRUE(DealershipDoor::OpenToSell());
    EXPECT_TRUE(yard.GetOwnedCars().front()->Get<CarInfoRandomizer>()->isOnSale);
}

TEST(Laptop, LetsThePlayerGoByEveryWay)
{
    Laptop laptop({{"MyGarageCars", "car3_1,"}, {"GarageCarIdCounter", 1}, {"Money", 1000}});
    const auto isLeft = [&] {
        laptop.play.RunFor(0.2f);
        return !laptop.hud.LaptopPopup.activeInHierarchy() && Laptop::CanWalk();
    };
    EXPECT_FALSE(Laptop::CanWalk());
    laptop.play.PressKey(Key::Escape);
    EXPECT_TRUE(isLeft());

    laptop.Open();
    ASSERT_TRUE(laptop.play.Press("ShowEmail"));
    laptop.play.PressKey(Key::Escape);
    EXPECT_FALSE(isLeft()) << "Escape leads from a page to the start";
    ASSERT_TRUE(laptop.play.Press("CloseLaptop"));
    EXPECT_TRUE(isLeft());

    laptop.Open();
    ASSERT_TRUE(laptop.play.Press("ShowBills"));
    laptop.play.RunFor(0.5f);
    laptop.play.PressKey(Key::Escape);
    EXPECT_FALSE(isLeft()) << "a menu leads back to the laptop";

    HeroPlayerScript::Instance->StandAt({60, 10.3f, -76}, 0);
    EXPECT_TRUE(isLeft());
}
