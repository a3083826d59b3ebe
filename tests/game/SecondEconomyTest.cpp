// A newcomer's first two days in the second economy, as he plays them: he buys a car in the village, drives
// it home, sells it the next morning, and every number is checked.
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Slider.h"
#include "hud/GameCanvas.h"
#include "packages/vehicle/CarController.h"
#include "play/Play.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/OwnedCars.h"
#include "town/TriggerCarSpawn.h"
#include "trading/BuyerChatControl.h"
#include "trading/BuyerController.h"
#include "trading/BuyerPanelStatsChat.h"
#include "trading/BuyerPutOnSale.h"
#include "trading/ChatControl.h"
#include "trading/KeyHandover.h"
#include "trading/PanelStatsChat.h"
#include "trading/SellerCarSpawn.h"
#include "trading/ShowroomParkingSpots.h"
#include "trading/SpawnBuyers.h"
#include "world/DayNightManager.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace Hearthforge;

namespace {

class SecondEconomy : public testing::Test {
protected:
    Play play{"Gameplay",
              {{"EconomyVariant", "v2"},
               {"EconomySaveId", "0123456789abcdef0123456789abcdef"},
               {"v2_tut_step", 5},
               {"Money", 19200}}};
    GameCanvas& hud = *GameCanvas::Instance;
    HeroPlayerScript& player = *HeroPlayerScript::Instance;

    static int32_t Money() { return Prefs::GetInt("Money"); }

    // The player goes there, looks at it and uses it.
    void Use(const SceneObject& thing, float distance)
    {
        const Vec3 place = thing.Position() + distance * thing.Forward();
        player.StandAt(place, Space::YawTowards(thing.Position() - place));
        ASSERT_TRUE(play.WaitUntil(
            [&] { return player.InteractableObject && &player.InteractableObject->Object() == &thing; }, 3))
            << thing.Name();
        player.Interact();
        play.RunFor(0.5f);
    }

    // Whom the market has given the newcomer's first car.
    SellerCarSpawn* Starter() const
    {
        for (SellerCarSpawn* seller : Find::All<SellerCarSpawn>())
            if (seller->v2StarterIndex >= 0 && seller->v2StarterIndex == seller->v2Spot)
                return seller;
        return nullptr;
    }

    void Buy()
    {
        SellerCarSpawn* seller = Starter();
        ASSERT_TRUE(seller);
        EXPECT_EQ(seller->appearGate->characters.size(), 12u);
        player.StandAt(seller->Object().Position() + Vec3(0, 0, 60), 0); // and looks away
        ASSERT_TRUE(play.WaitUntil([&] { return seller->HasCarForSale(); }, 60));
        car = seller->car_container;
        Use(seller->Object(), 1.6f);

        PanelStatsChat& talk = *hud.Panel_CarSeller->GetBelow<PanelStatsChat>(true);
        const ChatControl& chat = *talk.Chat->Get<ChatControl>();
        const auto hasAnswered = [&chat] { return chat.step == ChatControl::Step::OptionsShown; };
        ASSERT_TRUE(play.WaitUntil(hasAnswered, 5));
        EXPECT_EQ(talk.deal.askingPrice, 11720);
        ASSERT_TRUE(play.Press("showPanelPreBargain"));
        talk.BargainSlider->SetValue(11400);
        play.RunFor(0.3f);
        ASSERT_TRUE(play.Press("SaveBargainPrice"));
        ASSERT_TRUE(play.WaitUntil(hasAnswered, 5));
        ASSERT_EQ(talk.deal.askingPrice, 11400) << "whoever learns it isn't refused";
        play.RunFor(1);
        ASSERT_TRUE(play.Press("BuyCar"));
        EXPECT_EQ(Money(), 7800);
        play.RunFor(1);
        hud.CarPurchasedPopup->SetActive(false);
        EXPECT_TRUE(KeyHandover::Busy());
        EXPECT_TRUE(play.WaitUntil([] { return !KeyHandover::Busy(); }, 15));
    }

    // A little way; the rest of the road is left out.
    void DriveHome()
    {
        Use(*car, 3.2f);
        ASSERT_TRUE(play.Press("EnterCar"));
        play.RunFor(2);
        ASSERT_EQ(CarController::ActivePlayerCar.Get(), car->Get<CarController>());
        const SceneObject& yard = ShowroomParkingSpots::instance->Object();
        car->SetPositionAndRotation(yard.Position() + Vec3(24, 0.7f, -3), Space::Yaw(270));
        play.HoldStick({0, 0.6f});
        play.RunFor(1.5f);
        play.HoldStick({0, -1});
        play.WaitUntil([this] { return car->Get<CarController>()->Speed() < 1; }, 5);
        play.HoldStick({0, 0});
        ASSERT_TRUE(play.Press("ExitCar"));
        play.RunFor(1);
        EXPECT_TRUE(ShowroomParkingSpots::instance->IsCarInDealershipArea(*car));
    }

    void PutOnSale(int32_t price)
    {
        Use(*car, 3.2f);
        ASSERT_TRUE(play.Press("Show_Panel_PutOnSale"));
        play.RunFor(1.6f); // he reads the price
        Slider& asked = *hud.PanelPutOnSale->Get<BuyerPutOnSale>()->BargainSlider;
        EXPECT_EQ(asked.Value(), 12540);
        asked.SetValue(float(price));
        ASSERT_TRUE(play.Press("PutOnSaleCar"));
        EXPECT_TRUE(car->Get<CarInfoRandomizer>()->isOnSale);
    }

    void SleepUntilMorning()
    {
        DayNightManager& clock = *DayNightManager::Instance;
        clock.ForceNight10PM();
        ASSERT_TRUE(play.WaitUntil([&clock] { return clock.isDark; }, 30));
        EXPECT_FALSE(car->Get<CarInfoRandomizer>()->isOnSale);
        clock.Sleep();
        ASSERT_TRUE(play.WaitUntil([&clock] { return !clock.isDark; }, 30));
        hud.SleepingPopup->SetActive(false);
        play.RunFor(1);
    }

    Ref<SceneObject> car;
};

}

TEST_F(SecondEconomy, BeginsWithAProfit)
{
    play.RunFor(2);
    Buy();
    DriveHome();
    ASSERT_FALSE(HasFatalFailure());

    Prefs::SetInt("v2_tut_step", 7);
    PutOnSale(13000);
    Prefs::SetInt("v2_tut_base", 1);
    SleepUntilMorning();
    Prefs::SetInt("v2_tut_step", 9);
    ASSERT_FALSE(HasFatalFailure());

    const auto signs = Find::All<ItemScript>();
    const auto sign = std::ranges::find_if(signs, [](const ItemScript* item) {
        return item->itemType == ItemType::DealershipOpen && item->Object().IsActive();
    });
    ASSERT_TRUE(sign != signs.end());
    (*sign)->Interact();
    EXPECT_TRUE(ShowroomParkingSpots::instance->DealershipOpen);
    ASSERT_TRUE(play.WaitUntil([this] { return BuyerController::WaitingAt(*car); }, 90));

    Use(BuyerController::WaitingAt(*car)->Object(), 1.6f);
    BuyerPanelStatsChat& talk = *hud.Panel_CarBuyer->Get<BuyerPanelStatsChat>();
    ASSERT_TRUE(
        play.WaitUntil([&talk] { return talk.BuyerChat().step == BuyerChatControl::Step::OptionsShown; }, 5));
    EXPECT_EQ(talk.deal.askingPrice, 12550);
    play.RunFor(1);
    ASSERT_TRUE(play.Press("SellCar"));
    EXPECT_EQ(Money(), 20350);
    EXPECT_TRUE(OwnedCars::Ids().empty());
}
