// The detailing garage of the first economy, where the player polishes his car himself.
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "hud/GameCanvas.h"
#include "play/Play.h"
#include "play/Walker.h"
#include "player/FPSHandRotator.h"
#include "player/HeroPlayerScript.h"
#include "services/CarDetailingTrigger.h"
#include "services/Polisher.h"
#include "startup/Ads/AdsManager.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarSafety.h"
#include "trading/ShowroomParkingSpots.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace Hearthforge;

namespace {

class DetailingGarage : public testing::Test {
protected:
    Log::Capture log;
    Play play{"Gameplay",
              {{"EconomyVariant", "v1"},
               {"Money", 90000},
               {"FreeCarDetailing", 1},
               {"MyGarageCars", "car3_1,car5_2,car62_3,"}}};
    CarDetailingTrigger* bay = nullptr;
    const SceneObject* place = nullptr;

    void SetUp() override
    {
        play.RunFor(1);
        bay = CarDetailingTrigger::instance.Get();
        place = bay->Object().Parent()->Parent();
    }

    CarInfoRandomizer& Bring(size_t number)
    {
        SceneObject& car = *ShowroomParkingSpots::instance->GetOwnedCars().at(number);
        CarSafety::SetDown(car, *bay->CarPlaceSpot);
        play.RunFor(0.3f);
        EXPECT_EQ(bay->currentCar, &car);
        return *car.Get<CarInfoRandomizer>();
    }
    void StandAt(const Vec3& spot, const Vec3& lookingAt)
    {
        HeroPlayerScript::Instance->Object().SetPosition(place->PointToWorld(spot));
        play.RunFor(0.3f);
        play.LookAt(place->PointToWorld(lookingAt));
        play.RunFor(0.3f);
    }
    void StandAtBonnet() { StandAt({1.55f, 0.1f, -10.3f}, {2.55f, 0.6f, -9.4f}); }
    void StandOutside() { StandAt({0, 0.1f, 8}, {0, 1, 20}); }
    static bool HasPolisher() { return FPSHandRotator::Instance->Current_HandType == Hand_Type::Polisher; }
    auto Reports() const
    {
        return std::ranges::count_if(log.Lines(), [](const Log::Line& line) {
            return line.message.find("service_abandoned service=detailing") != std::string::npos;
        });
    }
};

}

TEST_F(DetailingGarage, TakesEachWayToPay)
{
    AdsManager::Instance().InitAds();
    play.RunFor(2);
    const char* ways[] = {"UseFreeCarDetailing", "PayCarDetailing", "UnlockCarDetailingRewarded"};
    for (size_t number = 0; number < std::size(ways); ++number) {
        SCOPED_TRACE(ways[number]);
        const CarInfoRandomizer& car = Bring(number);
        const int32_t money = Prefs::GetInt("Money");
        StandAt(place->PointToLocal(bay->CarDetailer->PointToWorld({0, 0.1f, 1.6f})), {0, 1, 0});
        ASSERT_TRUE(Walker(play).Use(*bay->CarDetailer) && play.Press(ways[number]));
        play.RunFor(6);
        play.Press("Close");
        play.RunFor(0.5f);
        const int32_t price = number == 1 ? GameCanvas::Instance->carDetailingCost : 0;
        EXPECT_EQ(Prefs::GetInt("Money"), money - price);
        EXPECT_TRUE(car.isUnderDetailing && HasPolisher());
        Play::Call(*GameCanvas::Instance, "PayCarDetailing");
        EXPECT_EQ(Prefs::GetInt("Money"), money - price) << "paid twice";

        StandAtBonnet();
        EXPECT_TRUE(play.WaitUntil([&] { return car.fullcarpolish; }, 11));
        EXPECT_FALSE(car.isUnderDetailing || HasPolisher());
        car.Object().SetPosition(car.Object().Position() + Vec3(0, 0, 60));
        play.RunFor(0.3f);
    }
}

TEST_F(DetailingGarage, LendsItsMachineWhileThereIsACarToPolish)
{
    CarInfoRandomizer& car = Bring(0);
    StandAtBonnet();
    EXPECT_FALSE(HasPolisher());
    EXPECT_FALSE(ServiceBay::Begun().place);
    car.SavePolishTicket();
    EXPECT_EQ(ServiceBay::Begun().place, &car.Object()) << "nobody says that the player polishes it";
    for (int visit = 0; visit < 2; ++visit) {
        StandOutside();
        EXPECT_FALSE(HasPolisher());
        StandAtBonnet();
        EXPECT_TRUE(HasPolisher());
    }
    EXPECT_EQ(Reports(), 1);
    const auto haze = [&car] {
        return car.Get<CarCustomization>()->CarBodyColor->Get<MeshRenderer>()->materials.At(0)->GetFloat(
            PropertyId("_Haze"));
    };
    EXPECT_EQ(haze(), 1);

    const Polisher& polisher = *FPSHandRotator::Instance->PolishObj->Get<Polisher>();
    play.RunFor(4);
    const float done = polisher.accumulated;
    EXPECT_GT(done, 3);
    StandOutside();
    play.RunFor(1);
    EXPECT_EQ(polisher.accumulated, done);
    EXPECT_FALSE(GameCanvas::Instance->progressUI->IsActive());
    StandAtBonnet();
    EXPECT_TRUE(play.WaitUntil([&] { return car.fullcarpolish; }, 10 - done + 1)) << "it goes on from there";
    EXPECT_EQ(haze(), 0);
    EXPECT_FALSE(ServiceBay::Begun().place);
    StandOutside();
    StandAtBonnet();
    EXPECT_FALSE(HasPolisher());
}
