// The automatic wash, as somebody sees it who brings a dirty car, pays and watches.
#include "engine/content/Content.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Collider.h"
#include "engine/prefs/Prefs.h"
#include "hud/GameCanvas.h"
#include "packages/traffic/RoadNetwork.h"
#include "packages/vehicle/CarController.h"
#include "play/CarState.h"
#include "play/Driver.h"
#include "play/Experienced.h"
#include "play/Play.h"
#include "play/Walker.h"
#include "player/HeroPlayerScript.h"
#include "services/AutomaticCarWashController.h"
#include "services/AutomaticCarWashTrigger.h"
#include "services/CarWashGantryFX.h"
#include "startup/Ads/AdsManager.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarWear.h"
#include "trading/ShowroomParkingSpots.h"

#include <gtest/gtest.h>

using namespace Hearthforge;

namespace {

Play::Save With(const char* economy)
{
    Play::Save save = Experienced(
        economy, {{"FreeCarWash", 1}, {"v2_vouchers_wash", 1}, {"MyGarageCars", "car3_1,car5_2,car42_3,"}});
    for (const std::string car : {"car3_1", "car5_2", "car42_3"}) {
        save.emplace_back("carCleanvalue_" + car, 8);
        save.emplace_back("v2_state_" + car, CarState{.damage = 0.1, .paint = 0.3, .fuel = 0.6, .dirt = 0.8});
    }
    return save;
}

class CarWash : public testing::TestWithParam<const char*> {
protected:
    Play play{"Gameplay", With(GetParam())};
    AutomaticCarWashTrigger& bay = *AutomaticCarWashTrigger::instance;
    AutomaticCarWashController& wash = *bay.CarAutomaticWashTechnician->Get<AutomaticCarWashController>();

    void SetUp() override { play.RunFor(1); }

    CarInfoRandomizer& Bring(size_t number)
    {
        SceneObject& car = *ShowroomParkingSpots::instance->GetOwnedCars().at(number);
        GameCanvas::Instance->CurrentSelectedCar = &car;
        GameCanvas::Instance->TeleportToAutoCarWash();
        play.RunFor(0.5f);
        EXPECT_EQ(bay.currentCar, &car);
        return *car.Get<CarInfoRandomizer>();
    }

    // At the attendant's, as he does it.
    bool Pay(std::string_view button)
    {
        const SceneObject& attendant = *bay.CarAutomaticWashTechnician;
        HeroPlayerScript::Instance->Object().SetPosition(attendant.PointToWorld({0, 0.2f, 1.6f}));
        play.RunFor(0.3f);
        return Walker(play).Use(attendant) && play.Press(button);
    }
};

}

TEST_P(CarWash, TakesEachWayToPayAndServesOneCarAfterTheOther)
{
    AdsManager::Instance().InitAds();
    play.RunFor(2);
    std::vector<std::string> ways{"BuyAutomaticCarWashing", "UseFreeAutomaticCarWashing"};
    if (GetParam() == std::string("v1"))
        ways.emplace_back("UnlockAutomaticCarWashRewarded");
    for (size_t number = 0; number < ways.size(); ++number) {
        SCOPED_TRACE(ways[number]);
        CarInfoRandomizer& car = Bring(number);
        const int32_t value = car.carRealPriceGold;
        const int32_t price = number == 0 ? ServicePrices::Wash(&car.Object()) : 0;
        const int32_t left = Prefs::GetInt("Money") - price;
        ASSERT_TRUE(Pay(ways[number]));
        play.RunFor(6); // as long as an advert takes
        play.Press("Close");
        play.RunFor(0.5f);
        EXPECT_EQ(Prefs::GetInt("Money"), left);
        EXPECT_EQ(wash.HeldCar(), &car.Object());
        EXPECT_GT(car.dirty, 0);
        Play::Call(*GameCanvas::Instance, "BuyAutomaticCarWashing");
        EXPECT_EQ(Prefs::GetInt("Money"), left) << "paid twice";

        wash.JobRemaining = 0.5f;
        play.RunFor(1);
        EXPECT_EQ(car.dirty, 0);
        EXPECT_GT(car.carRealPriceGold, value);
        EXPECT_FALSE(wash.HeldCar());
        car.Object().SetPosition(car.Object().Position() + Vec3(0, 0, 40));
        play.RunFor(0.5f);
        EXPECT_TRUE(bay.IsFree());
    }
}

TEST_P(CarWash, ScrubsItsCarFromEndToEnd)
{
    CarInfoRandomizer& car = Bring(0);
    const CarWashGantryFX& brushes = *bay.RotativeBrushes->Get<CarWashGantryFX>();
    const float width = car.Object().Get<BoxCollider>()->size.x;
    const auto apart = [&] {
        return glm::distance(brushes.leftPivot->Position(), brushes.rightPivot->Position());
    };
    const float rest = apart();
    const Vec3 home = bay.RotativeBrushes->Position();
    Play::Call(*GameCanvas::Instance, "BuyAutomaticCarWashing");
    const auto waitFor = [&](float part) {
        return play.WaitUntil([&] { return wash.PartDone() >= part; }, 130);
    };
    ASSERT_TRUE(waitFor(0.125f));
    EXPECT_NEAR(apart(), rest, 0.01f) << "soap comes first";
    ASSERT_TRUE(waitFor(0.375f));
    EXPECT_NEAR(apart(), width + 2 * (brushes.brushRadius - brushes.press), 0.05f);
    ASSERT_TRUE(waitFor(0.625f));
    EXPECT_NEAR(apart(), rest, 0.01f);

    Play::Call(*GameCanvas::Instance, "BuyInstantAutomaticWash");
    play.RunFor(4);
    EXPECT_LT(glm::distance(bay.RotativeBrushes->Position(), home), 0.01f);
    EXPECT_EQ(car.Get<CarWear>()->Levels().x, 0);
}

INSTANTIATE_TEST_SUITE_P(InBothEconomies, CarWash, testing::Values("v1", "v2"));

TEST(CarWashDrive, LeadsInAtOneEndAndOutAtTheOther)
{
    Play::Save save = With("v2");
    save.emplace_back("TrafficEnabled", 0);
    Play play("Gameplay", save);
    play.RunFor(1);
    AutomaticCarWashTrigger& bay = *AutomaticCarWashTrigger::instance;
    const SceneObject& place = *bay.CarSpot->Parent();
    const auto at = [&place](float z) { return place.PointToWorld({0, 0, z}); };
    SceneObject& car = *ShowroomParkingSpots::instance->GetOwnedCars().at(0);
    const auto getIn = [&] {
        GameCanvas::Instance->CurrentSelectedCar = &car;
        GameCanvas::Instance->EnterCar();
        play.RunFor(1);
    };
    const auto roads = Content::Load<RoadNetwork>("RoadNetwork");
    const RoadNetwork::Place before = roads->Nearest(at(14));
    const Pose start = roads->PoseAt(before.lane, before.along - 30);
    car.SetPositionAndRotation(start.position + 0.6f * Space::Up, start.rotation);
    getIn();
    Driver driver(play, *car.Get<CarController>());
    ASSERT_TRUE(driver.GoTo({at(9), at(1), bay.CarSpot->Position()})) << driver.trouble;
    EXPECT_EQ(bay.currentCar, &car);

    ASSERT_TRUE(play.Press("ExitCar"));
    play.RunFor(1);
    const SceneObject& attendant = *bay.CarAutomaticWashTechnician;
    Walker walker(play);
    ASSERT_TRUE(walker.GoTo(attendant.PointToWorld({0, 0, 1.5f}), 1));
    ASSERT_TRUE(walker.Use(attendant) && play.Press("BuyAutomaticCarWashing"));
    play.RunFor(1);
    bay.Job()->ForceGoHome();
    play.RunFor(1);
    getIn();
    Input::FeedKey(Key::W, true);
    play.RunFor(3);
    Input::FeedKey(Key::W, false);
    EXPECT_LT(place.PointToLocal(car.Position()).z, -28);
    EXPECT_TRUE(bay.IsFree());
}
