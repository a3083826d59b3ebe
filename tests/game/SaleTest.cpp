// A car is put on sale, somebody comes for it, and buys it or doesn't.
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/SceneObject.h"
#include "engine/nav/NavAgent.h"
#include "engine/physics/Collider.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/Drawable.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "hud/GameCanvas.h"
#include "play/CarState.h"
#include "play/Experienced.h"
#include "player/FPSArms.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "startup/Analytics/TelemetryState.h"
#include "state/AdvancedGameManager.h"
#include "state/GlobalFunctions.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarLoader.h"
#include "state/cars/OwnedCar.h"
#include "state/cars/OwnedCars.h"
#include "trading/BuyerChatControl.h"
#include "trading/BuyerController.h"
#include "trading/BuyerPanelStatsChat.h"
#include "trading/BuyerPutOnSale.h"
#include "trading/CarRemarks.h"
#include "trading/CarTrade.h"
#include "trading/CarValueGain.h"
#include "trading/SalePayment.h"
#include "trading/ShowroomParkingSpots.h"
#include "trading/SpawnBuyers.h"
#include "ui/Utils.h"
#include "ui/panels/PopupQueue.h"
#include "world/CivilianController.h"
#include "world/DayNightManager.h"

#include <fmt/format.h>

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <functional>
#include <tuple>

using namespace Hearthforge;

namespace {

const std::string Id = "car3_1";

class Sale : public testing::Test {
protected:
    // At ten in the morning, with a car that cost 10000.
    static Play::Save WithCar(Play::Save more)
    {
        Play::Save save{{"CarsSold", 1},
                        {"Money", 1000},
                        {"PlayerLevel", 2},
                        {"LastLevelPopupShown", 2},
                        {"Day", 3},
                        {"DayTime", 36000.0f},
                        {"MyGarageCars", Id + ","},
                        {"GarageCarIdCounter", 1},
                        {"carBuyPrice_" + Id, 10000},
                        {"carInitialBuyPrice_" + Id, 10000}};
        save.insert(save.end(), more.begin(), more.end());
        return save;
    }

    explicit Sale(const Play::Save& more = {}) : play("Gameplay", WithCar(more))
    {
        CarLoader::LoadSync(Id);
        play.WaitUntil([this] { return !yard.GetOwnedCars().empty(); }, 10);
        car = yard.GetOwnedCars().at(0);
        info = car->Get<CarInfoRandomizer>();
        yard.DealershipOpen = true;
        play.RunFor(1); // the yard notices it
    }

    void NamePrice(int32_t price)
    {
        hud.CurrentSelectedCar = car;
        hud.Show_Panel_PutOnSale();
        hud.PanelPutOnSale->Get<BuyerPutOnSale>()->BargainSlider->SetValue(float(price));
        play.RunFor(0.3f);
    }

    void PutOnSale(int32_t price)
    {
        NamePrice(price);
        ASSERT_TRUE(play.Press("PutOnSaleCar"));
        ASSERT_TRUE(info->isOnSale);
    }

    // Out of thin air, beside the car.
    BuyerController& LetBuyerWait()
    {
        buyers.ForceSpawnAllPending();
        BuyerController& buyer = *buyers.buyer->Get<BuyerController>();
        play.RunFor(0.1f);
        PutBeside(buyer);
        EXPECT_TRUE(play.WaitUntil([&buyer] { return buyer.WaitsAtCar(); }, 15));
        return buyer;
    }

    void PutBeside(const BuyerController& buyer) const
    {
        buyer.Object().SetPosition(car->Position() + 3.0f * car->Right());
        buyer.Get<NavAgent>()->SetEnabled(false);
        buyer.Get<NavAgent>()->SetEnabled(true);
    }

    BuyerPanelStatsChat& Talk()
    {
        hud.CurrentCarToSell = car;
        hud.Show_Panel_CarBuyer();
        return *hud.Panel_CarBuyer->Get<BuyerPanelStatsChat>();
    }

    Play play;
    GameCanvas& hud = *GameCanvas::Instance;
    ShowroomParkingSpots& yard = *ShowroomParkingSpots::instance;
    SpawnBuyers& buyers = *SpawnBuyers::instance;
    Ref<SceneObject> car;
    Ref<CarInfoRandomizer> info;
};

class SaleV2 : public Sale {
protected:
    SaleV2()
        : Sale({{"EconomyVariant", "v2"},
                {"CarsSold", 0},
                {"v2_tut_step", 16},
                {"v2_state_" + Id, "0;0;0;0;0;14400;0;20000;0,0,0,0,0,0,0,0;0,0,0,0,0,0,0,0"}})
    {
    }
};

}

TEST_F(Sale, KeepsBuyersWaitingByThePrice)
{
    GlobalFunctions::maxBuyerBargainMultiplier = 1.15f;
    struct Case {
        int32_t price;
        float least, most; // seconds
    };
    for (const Case& each : {Case{0, 0, 0}, Case{9000, 5, 10}, Case{10000, 5, 10}, Case{10300, 15, 20},
                             Case{10301, 0.1f, 0.2f}, Case{11500, 160, 160}, Case{20000, 160, 160}}) {
        info->carSellingPrice = each.price;
        const float delay = SpawnBuyers::CalculateDelay(*info);
        EXPECT_GE(delay, each.least - 0.01f) << each.price;
        EXPECT_LE(delay, each.most + 0.01f) << each.price;
    }
    OwnedCar(Id).Set(CarKeys::RepairPaid, 500);
    EXPECT_EQ(SpawnBuyers::GetEffectiveBargainMinPrice(*info), 10600) << "the repair counts 1.2 times";
}

TEST_F(Sale, BringsBuyersWhenThePanelSays)
{
    GlobalFunctions::maxBuyerBargainMultiplier = 1.15f;
    play.SetFrame(0.25f);
    struct Case {
        int32_t price;
        const char* word;
        double least, most; // seconds
    };
    for (const Case& each :
         {Case{10000, "Soon", 0, 30}, {10800, "Later", 30, 90}, {11500, "Late", 90, 180}}) {
        DayNightManager::Instance->time = 10 * 3600;
        NamePrice(each.price);
        EXPECT_EQ(hud.PanelPutOnSale->Get<BuyerPutOnSale>()->soonness->Text(), each.word);
        ASSERT_TRUE(play.Press("PutOnSaleCar"));
        const double listed = Clock::GameTime();
        ASSERT_TRUE(play.WaitUntil([this] { return info->HasBuyer; }, 200));
        EXPECT_GE(Clock::GameTime() - listed, each.least) << each.word;
        EXPECT_LE(Clock::GameTime() - listed, each.most) << each.word;
        yard.PutAllCarsOutOfSale();
        buyers.buyer->Destroy();
        info->HasBuyer = false;
    }
    DayNightManager::Instance->time = 19 * 3600; // he would come, and be sent home at closing time
    NamePrice(10000);
    EXPECT_EQ(hud.PanelPutOnSale->Get<BuyerPutOnSale>()->soonness->Text(), "Tomorrow");
    play.RunFor(30); // the doors are closed
    NamePrice(10000);
    EXPECT_EQ(hud.PanelPutOnSale->Get<BuyerPutOnSale>()->soonness->Text(), "Tomorrow");
}

TEST_F(Sale, AsksAtLeastWhatTheCarCost)
{
    GlobalFunctions::maxBuyerBargainMultiplier = 1.15f;
    OwnedCar(Id).Set(CarKeys::RepairPaid, 500);
    hud.CurrentSelectedCar = car;
    hud.Show_Panel_PutOnSale();
    const BuyerPutOnSale& panel = *hud.PanelPutOnSale->Get<BuyerPutOnSale>();
    EXPECT_EQ(panel.BargainSlider->Min(), 10000);
    EXPECT_EQ(panel.BargainSlider->Value(), 10600);
    EXPECT_NEAR(panel.BargainSlider->Max(), 12190, 0.01f);
    play.RunFor(0.5f);
    Input::FeedKey(Key::Escape, true);
    play.RunFor(0.1f);
    EXPECT_FALSE(panel.Object().IsActive()) << "Escape leaves it";
}

TEST_F(Sale, ProposesTheNamedPriceAgainInTheMorning)
{
    GlobalFunctions::maxBuyerBargainMultiplier = 1.15f;
    PutOnSale(11000);
    EXPECT_TRUE(hud.BuyerSpawnInstantButtons->IsActiveItself()) << "he needn't wait";
    yard.PutAllCarsOutOfSale();
    hud.CurrentSelectedCar = car;
    hud.Show_Panel_PutOnSale();
    play.RunFor(0.3f);
    ASSERT_TRUE(play.Press("PutOnSaleCar"));
    EXPECT_EQ(info->carSellingPrice, 11000);
    hud.CurrentSelectedCar = car;
    hud.RemoveFromSale();
    hud.Show_Panel_PutOnSale();
    EXPECT_EQ(hud.PanelPutOnSale->Get<BuyerPutOnSale>()->BargainSlider->Value(), 10000) << "taken off sale";
}

TEST_F(SaleV2, ProposesAPriceWithAProfit)
{
    OwnedCar(Id).Set(CarKeys::InitialBuyPrice, 9863);
    hud.CurrentSelectedCar = car;
    hud.Show_Panel_PutOnSale();
    const BuyerPutOnSale& panel = *hud.PanelPutOnSale->Get<BuyerPutOnSale>();
    EXPECT_EQ(panel.BargainSlider->Min(), 10000) << "half of what a perfect one costs";
    EXPECT_EQ(panel.BargainSlider->Value(), 10850);
    EXPECT_EQ(panel.EarnedName->Text(), "You earn, below its worth");
    panel.BargainSlider->SetValue(19400); // he pays that at once
    EXPECT_EQ(panel.EarnedName->Text(), "You earn");
    panel.BargainSlider->SetValue(25000);
    EXPECT_EQ(panel.EarnedName->Text(), "You earn at least");
    OwnedCar(Id).Set(CarKeys::InitialBuyPrice, 12345);
    panel.Object().SetActive(false);
    panel.Object().SetActive(true);
    EXPECT_EQ(panel.BargainSlider->Min(), 12350) << "a newcomer can't sell at a loss";
    panel.Object().SetActive(false);
    info->SaveCarSalePrice(15600);
    yard.PutAllCarsOnSale();
    panel.Object().SetActive(true);
    EXPECT_EQ(panel.BargainSlider->Value(), 15600) << "opening the yard has listed it at the price he chose";
}

TEST_F(SaleV2, PromisesWhatEverybodyPays)
{
    Prefs::SetInt("CarsSold", 20); // nobody is friendly to an old hand
    const auto coins = [](std::string text) {
        std::erase_if(text, [](char each) { return each == '+' || each == '.'; });
        return std::stoi(text);
    };
    for (const auto& [paid, listed] :
         {std::pair{10000, 18000}, {10000, 19900}, {10000, 22000}, {38000, 40000}}) {
        OwnedCar(Id).Set(CarKeys::InitialBuyPrice, paid);
        info->v2State.dirt = 0;
        NamePrice(listed); // for a car worth 20000
        BuyerPutOnSale& panel = *hud.PanelPutOnSale->Get<BuyerPutOnSale>();
        const int32_t promised = coins(panel.EarnedPrice->Text());
        panel.SaveBargainPrice();
        panel.ClosePanel();
        info->v2State.dirt = 0.2; // until he comes
        const BuyerPanelStatsChat& talk = Talk();
        ASSERT_TRUE(
            play.WaitUntil([&] { return talk.BuyerChat().step == BuyerChatControl::Step::OptionsShown; }, 5));
        const int32_t earned = talk.deal.askingPrice - paid;
        EXPECT_GE(earned, promised) << listed;
        EXPECT_NEAR(earned, promised, 400) << listed;
        hud.Hide_Panel_CarBuyer();
        play.RunFor(0.5f);
    }
}

TEST_F(SaleV2, ListsACarAgainAtTheChosenPrice)
{
    TelemetryState::AddCarSpend(Id, 2655); // it cost 10000
    for (const auto& [sold, price] : {std::pair{1, 11000}, {0, 12660}}) {
        Prefs::SetInt("CarsSold", sold);
        info->SaveCarSalePrice(11000);
        yard.PutAllCarsOnSale();
        EXPECT_TRUE(info->isOnSale);
        EXPECT_EQ(info->carSellingPrice, price) << "only a newcomer can't sell at a loss";
        yard.PutAllCarsOutOfSale();
    }
}

TEST_F(SaleV2, IsBargainedForWhileThereIsMoreToAsk)
{
    for (const auto& [listed, paysAll] : {std::pair{11000, true}, {30000, false}}) {
        info->SaveCarSalePrice(listed);
        const BuyerPanelStatsChat& talk = Talk();
        const BuyerChatControl& chat = talk.BuyerChat();
        ASSERT_TRUE(play.WaitUntil([&] { return chat.step == BuyerChatControl::Step::OptionsShown; }, 5));
        EXPECT_EQ(talk.deal.askingPrice == listed, paysAll);
        EXPECT_EQ(chat.BargainBtn->IsActive(), !paysAll);
        EXPECT_FALSE(talk.CarValueGainPopup->Object().IsActive()) << "its sums are the first economy's";
        play.PressKey(Key::Escape);
        play.RunFor(0.5f);
        EXPECT_TRUE(talk.Object().IsActive()) << "a slip sends nobody home";
        ASSERT_TRUE(play.Press("Hide_Panel_CarBuyer"));
        play.RunFor(0.5f);
        EXPECT_FALSE(talk.Object().IsActive());
    }
}

// What the panel says that the car has gained.
static int32_t YourWork(SceneObject& car)
{
    GameCanvas& hud = *GameCanvas::Instance;
    hud.CurrentSelectedCar = &car;
    hud.Show_Panel_PutOnSale();
    BuyerPutOnSale& panel = *hud.PanelPutOnSale->Get<BuyerPutOnSale>();
    std::string amount = (panel.IsV2Car() ? panel.ValueGained : panel.WorkPrice)->Text();
    std::erase_if(amount, [](char each) { return each < '0' || each > '9'; });
    panel.ClosePanel();
    return std::stoi(amount);
}

TEST(WorkOnACar, IsCountedWhenItIsPutOnSale)
{
    for (const char* economy : {"v1", "v2"}) {
        SCOPED_TRACE(economy);
        std::string folder = std::filesystem::temp_directory_path() / "work-XXXXXX";
        ASSERT_TRUE(mkdtemp(folder.data()));
        const auto play = [&folder](const Play::Save& save, const std::function<void(SceneObject&)>& deeds) {
            return Play::InOwnProcess([&] {
                Play game("Gameplay", save, false, folder);
                game.RunFor(1);
                ShowroomParkingSpots::instance->DealershipOpen = true;
                deeds(*ShowroomParkingSpots::instance->GetOwnedCars().at(0));
            });
        };
        EXPECT_TRUE(play(
            Experienced(
                economy,
                {{"MyGarageCars", Id + ","},
                 {"carBuyPrice_" + Id, 10000},
                 {"carInitialBuyPrice_" + Id, 10000},
                 {"carRepairvalue_" + Id, 5},
                 {"carCleanvalue_" + Id, 8},
                 {"carPaintAndRustvalue_" + Id, 3},
                 {"carFuelvalue_" + Id, 40},
                 {"v2_state_" + Id,
                  CarState{.damage = 0.5, .paint = 0.3, .fuel = 0.6, .dirt = 0.8, .highestPrice = 20000}}}),
            [](SceneObject& car) {
                CarInfoRandomizer& info = *car.Get<CarInfoRandomizer>();
                int32_t gained = YourWork(car);
                EXPECT_EQ(gained, 0);
                using Service = CarInfoRandomizer::Service;
                for (const auto& [service, job] :
                     {std::pair(Service::Repair, &CarInfoRandomizer::SaveRepair),
                      std::pair(Service::Wash, &CarInfoRandomizer::SaveCarClean),
                      std::pair(Service::SpotFix, &CarInfoRandomizer::SaveCarPaintAndRust),
                      std::pair(Service::Respray, &CarInfoRandomizer::SaveRepaint),
                      std::pair(Service::Fuel, &CarInfoRandomizer::SaveCarFuel),
                      std::pair(Service::Polish, &CarInfoRandomizer::SaveCarPolish)}) {
                    const int32_t promised = info.GainOf(service);
                    (info.*job)();
                    EXPECT_NEAR(YourWork(car) - gained, promised, 5) << int(service);
                    gained = YourWork(car);
                }
                Prefs::SetInt("gained", YourWork(car));
            }));
        EXPECT_TRUE(
            play({}, [](SceneObject& car) { EXPECT_NEAR(YourWork(car), Prefs::GetInt("gained"), 5); }));
        std::filesystem::remove_all(folder);
    }
}

TEST_F(Sale, BringsSomebodyWhoNoticesTheWork)
{
    info->SaveCarClean();
    PutOnSale(10000);
    const SceneObject& bubble = *LetBuyerWait().Object().FindPath("Sign/Bubble/Text");
    const CarRemarks& remarks = *bubble.Get<CarRemarks>();
    EXPECT_EQ(std::ranges::count(remarks.washed, bubble.Get<Label>()->Text()), 1);

    info->dirty = 8; // again
    Random::Shared().Script({0, 0});
    EXPECT_EQ(remarks.About(*info), remarks.dirty.front());
    Random::Shared().Script({0.9});
    EXPECT_EQ(remarks.About(*info), "") << "not everybody minds";
    info->SaveRepair();
    EXPECT_EQ(std::ranges::count(remarks.repaired, remarks.About(*info)), 1);
}

TEST_F(Sale, HappensOnce)
{
    Prefs::SetInt("carprofit1", 1);
    OwnedCar(Id).Set(CarKeys::RepairPaid, 500);
    info->SaveCarSalePrice(10000);
    info->PutCarOnSale();
    BuyerPanelStatsChat& talk = Talk();
    const int32_t gems = Prefs::GetInt("Gems");
    talk.SellCar();
    talk.SellCar();
    play.RunFor(0.1f);
    talk.SellCar();
    EXPECT_EQ(Prefs::GetInt("Money"), 11100) << "who has learned it earns a hundredth more";
    EXPECT_EQ(Prefs::GetInt("Experience"), 10);
    EXPECT_EQ(Prefs::GetInt("Gems"), gems + 10);
    EXPECT_EQ(talk.CarSoldProfit->Text(), "-400") << "the repair counts";
    EXPECT_EQ(Prefs::GetInt("CarsSold"), 2);
    EXPECT_EQ(Prefs::GetInt("CarsTotalPriceToday"), 10000);
    EXPECT_FALSE(car);
    EXPECT_TRUE(OwnedCars::Ids().empty());
    for (const AnyCarKey* key : CarKeys::All())
        EXPECT_EQ(OwnedCar(Id).Has(*key), key == &CarKeys::SalePrice) << key->prefix;

    EXPECT_TRUE(hud.isPaused) << "behind the popup";
    ASSERT_TRUE(play.Press("SetActive")); // collects
    EXPECT_FALSE(hud.isPaused);
    EXPECT_FALSE(hud.Panel_CarBuyer->IsActive());
}

TEST_F(Sale, BringsTheGemsOfTheLevelThatItLeadsTo)
{
    Prefs::SetInt("Experience", 395); // level 3 begins at 400
    info->SaveCarSalePrice(10000);
    info->PutCarOnSale();
    BuyerPanelStatsChat& talk = Talk();
    talk.SellCar();
    EXPECT_EQ(talk.CarSoldGems->Text(), "+5");
}

TEST_F(Sale, EndsWithTheCarThatIsGone)
{
    info->SaveCarSalePrice(10000);
    Talk();
    play.RunFor(0.1f);
    GameCanvas::RemoveOwnedCarV2(*car);
    play.RunFor(0.1f);
    EXPECT_FALSE(hud.Panel_CarBuyer->IsActive());
    EXPECT_FALSE(hud.isPaused);
}

TEST_F(Sale, IsNotWaitedForOnceTheCarIsGone)
{
    PutOnSale(10000);
    const BuyerController& buyer = LetBuyerWait();
    GameCanvas::RemoveOwnedCarV2(*car);
    play.RunFor(0.2f);
    EXPECT_TRUE(buyer.IsGoingHome());
}

TEST_F(Sale, IsNoMoreTalkedAboutOnceTheCarIsGone)
{
    PutOnSale(10000);
    BuyerController& buyer = LetBuyerWait();
    GameCanvas::RemoveOwnedCarV2(*car);
    buyer.Get<ItemScript>()->Interact();
    play.RunFor(0.1f);
    EXPECT_FALSE(hud.isPaused);
    EXPECT_TRUE(buyer.IsGoingHome());
}

TEST_F(Sale, IsBargainedFor)
{
    info->SaveCarSalePrice(10000);
    hud.Panel_CarBuyer->GetBelow<BuyerChatControl>(true)->defaultBuyerMaxPrice =
        9000; // or he takes it at once
    BuyerPanelStatsChat& talk = Talk();
    BuyerChatControl& chat = talk.BuyerChat();
    const auto hasAnswered = [&chat] { return chat.step == BuyerChatControl::Step::OptionsShown; };
    ASSERT_TRUE(play.WaitUntil(hasAnswered, 5));
    const int32_t offered = talk.deal.askingPrice;
    EXPECT_GE(offered, 9700);
    EXPECT_LE(offered, 9900);

    // Too much is refused whatever chance says, and what is almost the listed price never.
    struct Case {
        float place; // of the price between the least and the most that can be proposed
        bool isAccepted;
    };
    int32_t refused = 0;
    for (const Case& each : {Case{1, false}, Case{0.95f, false}, Case{0.05f, true}}) {
        talk.OpenBargain();
        if (refused > 0)
            EXPECT_EQ(talk.BargainSlider->Max(), refused);
        talk.BargainSlider->SetNormalizedValue(each.place);
        const int32_t price = int32_t(talk.BargainSlider->Value());
        talk.SaveBargainPrice();
        ASSERT_TRUE(play.WaitUntil(hasAnswered, 5));
        EXPECT_EQ(talk.deal.askingPrice, each.isAccepted ? price : offered)
            << "what he refuses moves nothing";
        EXPECT_EQ(chat.BargainBtn->IsActiveItself(), !each.isAccepted);
        refused = price;
    }
}

TEST_F(Sale, ShowsACarBesideATreeFromOutsideOfItsLeaves)
{
    const SceneObject& tree = *Find::Object("Tree apple");
    SceneObject& hero = HeroPlayerScript::Instance->Object();
    // Without the tree he would stand where it is, off a corner of the car.
    car->SetPosition(tree.Position() + Vec3(-4, 0.5f, -5.5f));
    hero.SetPosition(car->PointToWorld({2.5f, 0.5f, 0}));
    play.RunFor(0.5f);
    NamePrice(11000);
    play.RunFor(2);
    const Vec3 away = hero.Position() - tree.Position();
    EXPECT_GT(glm::length(Vec2(away.x, away.z)), 2);
}

TEST_F(Sale, TakesNoGemsForWhoeverWouldComeToClosedDoors)
{
    PutOnSale(10000);
    HeroPlayerScript::Instance->StandAt(car->Position() + 8.0f * car->Right(), 0);
    AdvancedGameManager::Instance->Get(CollactableType::Gems, 20);
    const int32_t gems = Prefs::GetInt("Gems");
    const auto call = [this](float hour) {
        DayNightManager::Instance->time = hour * 3600;
        hud.Show_BuyerSpawnInstantBtns(); // it may have been there for hours
        play.RunFor(0.3f);
        play.PressKey(Key::B);
        play.RunFor(0.5f);
        return Prefs::GetInt("Gems");
    };
    EXPECT_EQ(call(18.3f), gems);
    EXPECT_FALSE(buyers.buyer);
    EXPECT_EQ(call(18.2f), gems - 10);
    EXPECT_TRUE(play.WaitUntil([this] { return buyers.buyer->Get<BuyerController>()->WaitsAtCar(); }, 45));
    EXPECT_FALSE(DayNightManager::Instance->isDark);
}

TEST_F(Sale, OffersNoBuyerForWhatTheSalesRepHasSold)
{
    PutOnSale(10000);
    hud.Show_BuyerSpawnInstantBtns();
    EXPECT_TRUE(CarTrade::Sell(*car, {.price = 10000, .how = "seller"}));
    EXPECT_FALSE(hud.BuyerSpawnInstantButtons->IsActiveItself());
}

TEST_F(Sale, BringsSomebodyWhoWaitsBesideThePlayer)
{
    PutOnSale(10000);
    HeroPlayerScript::Instance->StandAt(car->Position() + 1.45f * car->Right(), 0);
    play.RunFor(0.5f);
    LetBuyerWait(); // though his place is taken
}

TEST_F(Sale, BeginsBesideCarsThatStandInItsWay)
{
    const SceneObject& entry = *buyers.SpawnPosition;
    for (const float aside : {-1.1f, 1.1f}) {
        const Ref<SceneObject> other = CarTrade::BuyNew(0, [](CarInfoRandomizer&) {}, {.source = "test"});
        ASSERT_TRUE(other);
        other->SetPositionAndRotation(entry.PointToWorld({aside, 0.6f, 0}), entry.Rotation());
    }
    play.RunFor(3);
    PutOnSale(10000);
    buyers.ForceSpawnAllPending();
    const BuyerController& buyer = *buyers.buyer->Get<BuyerController>();
    EXPECT_TRUE(play.WaitUntil([&buyer] { return buyer.WaitsAtCar(); }, 90));
}

TEST_F(Sale, IsNotHiddenByPassersBy)
{
    hud.CurrentSelectedCar = car;
    const CivilianController& passer = *Find::First<CivilianController>();
    const auto isSeen = [&] {
        passer.agent->Warp(HeroPlayerScript::Instance->Object().PointToWorld({0, 0, 1}));
        play.RunFor(0.1f);
        return passer.Object().GetBelow<Drawable>()->IsEnabled();
    };
    EXPECT_TRUE(isSeen());
    hud.Show_Panel_CarOptions();
    EXPECT_FALSE(isSeen());
    hud.Hide_Panel_CarOptions();
    EXPECT_TRUE(isSeen());
}

TEST_F(Sale, ShowsTheCarFromThisSideOfAHedge)
{
    constexpr float Away = 4.5f; // from the car's middle, before it and behind it
    SceneObject& hedge = *SceneObject::CreateTemplate("Hedge");
    hedge.Add<BoxCollider>()->size = {20, 1, 0.5f};
    for (const float end : {-Away, Away})
        hedge.Instantiate(car->PointToWorld({0, 0, end}), car->Rotation());
    const SceneObject& player = HeroPlayerScript::Instance->Object();
    HeroPlayerScript::Instance->StandAt(car->Position() + 1.8f * car->Right(), 0);
    play.RunFor(0.5f);
    hud.CurrentSelectedCar = car;
    hud.Show_Panel_CarOptions();
    play.RunFor(1.5f);
    EXPECT_LT(std::abs(car->PointToLocal(player.Position()).z), Away);
}

TEST_F(Sale, BringsSomebodyWhoFollowsTheCar)
{
    PutOnSale(10000);
    Log::Capture log;
    BuyerController& buyer = LetBuyerWait();
    EXPECT_TRUE(info->HasBuyer);
    EXPECT_EQ(BuyerController::WaitingAt(*car), &buyer);

    car->SetPosition(car->Position() + Vec3(0, 0, -1.4f));
    play.RunFor(0.1f);
    EXPECT_TRUE(buyer.WaitsAtCar()) << "not for a step";
    car->SetPosition(car->Position() + Vec3(0, 0, -8));
    play.RunFor(0.1f);
    EXPECT_FALSE(buyer.WaitsAtCar());
    EXPECT_TRUE(play.WaitUntil([&buyer] { return buyer.WaitsAtCar(); }, 30));
    EXPECT_LT(glm::distance(buyer.Object().Position(), car->Position()), 4);

    // Nobody talks to him: he goes, and another one may come.
    EXPECT_TRUE(play.WaitUntil([&buyer] { return buyer.IsGoingHome(); }, buyer.DecisionSeconds() + 1));
    EXPECT_TRUE(log.Contains("buyer_outcome car_key=car3_1 reason=timeout"));
    const Ref<BuyerController> left = &buyer;
    EXPECT_TRUE(play.WaitUntil([&left] { return !left; }, 90)) << "home";
    EXPECT_FALSE(info->HasBuyer);
    EXPECT_TRUE(buyers.IsCarPending(*car));
}

TEST_F(Sale, BringsSomebodyForWhatWasListedTooLate)
{
    NamePrice(10000);
    yard.DealershipOpen = false; // night falls meanwhile
    ASSERT_TRUE(play.Press("PutOnSaleCar"));
    EXPECT_FALSE(buyers.IsCarPending(*car));
    yard.DealershipOpen = true;
    yard.PutAllCarsOnSale();
    EXPECT_TRUE(buyers.IsCarPending(*car));
}

TEST_F(Sale, EndsWhenTheCarIsTakenOff)
{
    PutOnSale(10000);
    Log::Capture log;
    const BuyerController& buyer = LetBuyerWait();
    hud.CurrentSelectedCar = car;
    hud.RemoveFromSale();
    play.RunFor(0.2f);
    EXPECT_TRUE(buyer.IsGoingHome());
    EXPECT_TRUE(log.Contains("reason=delisted"));
    EXPECT_FALSE(buyers.IsCarPending(*car));
}

// By card and in cash, with a free hand and without one, and when the buyer vanishes meanwhile.
TEST_F(Sale, IsPaidFor)
{
    PutOnSale(10000);
    BuyerController& buyer = LetBuyerWait();
    SalePayment& payment = *SalePayment::Instance();
    const auto isClean = [&payment] {
        return !payment.pos->IsActiveItself() && !payment.cash->IsActiveItself() &&
               !payment.cards.front()->IsActiveItself() && payment.cash->LocalScale() == Vec3(1) &&
               !FPSArms::Instance->Busy();
    };
    for (const float cardChance : {0.0f, 1.0f})
        for (const bool isHandFree : {true, false}) {
            if (!isHandFree)
                ASSERT_TRUE(FPSArms::Instance->Borrow());
            payment.cardChance = cardChance;
            buyer.PayThenCelebrate(11600);
            const SceneObject& paid = cardChance > 0 ? *payment.cards.front() : *payment.cash;
            EXPECT_TRUE(play.WaitUntil([&paid] { return paid.IsActiveItself(); }, 5));
            EXPECT_TRUE(play.WaitUntil([&paid] { return !paid.IsActiveItself(); }, 5));
            EXPECT_TRUE(buyer.InSaleFinale());
            if (!isHandFree)
                FPSArms::Instance->Release();
            EXPECT_TRUE(play.WaitUntil([&buyer] { return !buyer.InSaleFinale(); }, 8));
            EXPECT_TRUE(isClean());
        }
    buyer.PayThenCelebrate(11600);
    play.WaitUntil([&payment] { return payment.cards.front()->IsActiveItself(); }, 5);
    buyer.Object().Destroy();
    play.RunFor(2);
    EXPECT_TRUE(isClean());
}

TEST_F(Sale, IsPaidForBeforeANewLevelIsCelebrated)
{
    Prefs::SetInt("Experience", 395);
    PutOnSale(10000);
    const Ref<BuyerController> buyer = &LetBuyerWait();
    buyer->Get<ItemScript>()->Interact();
    const BuyerChatControl& chat = hud.Panel_CarBuyer->Get<BuyerPanelStatsChat>()->BuyerChat();
    ASSERT_TRUE(play.WaitUntil([&chat] { return chat.step == BuyerChatControl::Step::OptionsShown; }, 5));
    play.RunFor(1);
    ASSERT_TRUE(play.Press("SellCar"));
    play.RunFor(0.5f);
    ASSERT_TRUE(play.Press("SetActive"));
    EXPECT_TRUE(buyer->InSaleFinale());
    EXPECT_TRUE(play.WaitUntil(&PopupQueue::AnyOpen, 20));
    EXPECT_FALSE(BuyerController::AnyInSaleFinale());
}
