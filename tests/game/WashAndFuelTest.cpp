// A dirty, empty car at the hand wash and at the pump, as the player's hands do it.
#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "packages/cloud/RemoteConfig.h"
#include "packages/device/Device.h"
#include "play/CarState.h"
#include "play/Experienced.h"
#include "play/Play.h"
#include "player/FPSHandRotator.h"
#include "player/HeroPlayerScript.h"
#include "player/TargetPointer.h"
#include "player/items/ItemScript.h"
#include "services/CarWashSpot.h"
#include "services/FuelPump.h"
#include "services/GasStationSpot.h"
#include "services/WashHose.h"
#include "services/WashingPump.h"
#include "startup/Ads/AdsManager.h"
#include "startup/Ads/QorSegmentation.h"
#include "startup/Analytics/TelemetryCore.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarWear.h"
#include "trading/ShowroomParkingSpots.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <functional>

using namespace Hearthforge;

namespace {

Play::Save With(const char* economy)
{
    return Experienced(economy, {{"FreeCarWash", 1},
                                 {"FreeRefuelling", 1},
                                 {"v2_vouchers_wash", 5},
                                 {"MyGarageCars", "car3_1,"},
                                 {"carCleanvalue_car3_1", 8},
                                 {"carFuelvalue_car3_1", 40},
                                 {"v2_state_car3_1", CarState{.fuel = 0.6, .dirt = 0.8}}});
}

// The player with his one car.
struct Owner {
    Play& play;
    HeroPlayerScript& hero = *HeroPlayerScript::Instance;
    SceneObject& car = *ShowroomParkingSpots::instance->GetOwnedCars().at(0);
    CarInfoRandomizer& info = *car.Get<CarInfoRandomizer>();
    CarWashSpot& wash = *CarWashSpot::instance;
    WashingPump& lance = *wash.FurtunSpalat->Get<WashingPump>();
    GasStationSpot& station = *GasStationSpot::instance;
    FuelPump& nozzle = *station.GasPump->Get<FuelPump>();

    void Park(const ServiceBay& bay) const
    {
        const SceneObject& place = *bay.Object().Parent();
        car.SetPositionAndRotation(place.Position() + Vec3(0, 0.55f, 0), place.Rotation());
        play.RunFor(0.2f);
        EXPECT_EQ(bay.currentCar, &car);
    }

    // By the car's menu, for gems or coins, or an advert.
    void BeMovedToThePump(const char* way) const
    {
        GameCanvas& hud = *GameCanvas::Instance;
        hud.CurrentSelectedCar = &car;
        hud.Show_Panel_CarOptions();
        play.RunFor(1);
        EXPECT_TRUE(play.Press("Show_Panel_TeleportToGasStation"));
        play.RunFor(1);
        EXPECT_TRUE(play.Press(way));
        EndAdvert(way);
        EXPECT_EQ(station.currentCar, &car);
    }

    void EndAdvert(std::string_view way) const
    {
        if (way.find("Rewarded") != way.npos) {
            play.RunFor(7);
            EXPECT_TRUE(play.Press("Close"));
        }
        play.RunFor(1);
    }

    void StandAt(const Vec3& place) const
    {
        hero.StandAt({place.x, car.Position().y - 0.5f, place.z}, 0);
        play.RunFor(0.2f);
    }

    void PressUse() const
    {
        play.PressUse();
        play.RunFor(0.6f);
    }

    // From an arm's length, wherever there is room.
    bool Use(const SceneObject& thing) const
    {
        const Vec3 middle = thing.Get<Collider>()->WorldBounds().Center();
        for (float yaw = 0; yaw < 360; yaw += 30) {
            StandAt(middle - Space::Yaw(yaw) * Space::Forward * 1.2f);
            play.LookAt(middle);
            if (!hero.InteractableObject || &hero.InteractableObject->Object() != &thing)
                continue;
            PressUse();
            return true;
        }
        return false;
    }

    bool Pay(SceneObject& cashier, const char* way) const
    {
        if (!Use(cashier) || !play.Press(way))
            return false;
        EndAdvert(way);
        return true;
    }

    void Spray(float seconds) const
    {
        EXPECT_TRUE(Use(lance.Object()));
        EXPECT_TRUE(lance.isHolding);
        StandAt(car.PointToWorld({2.2f, 0, 1}));
        play.LookAt(car.PointToWorld({0, 0.2f, 0.5f}));
        play.RunFor(seconds);
    }

    void Fill(float seconds) const
    {
        EXPECT_TRUE(Use(nozzle.Object()));
        EXPECT_TRUE(nozzle.isHolding);
        StandAt(car.PointToWorld({-1.6f, 0, -2.5f}));
        play.LookAt(car.PointToWorld({0, 0.2f, -1.5f}));
        play.RunFor(0.1f);
        EXPECT_TRUE(GameCanvas::Instance->Text_Info->Text().ends_with("Refuel"))
            << "whoever plays by keys has no button";
        PressUse();
        EXPECT_TRUE(nozzle.isInserted);
        play.RunFor(seconds);
    }

    bool AreHandsFree() const { return !hero.isHoldingBox && !lance.isHolding && !nozzle.isHolding; }
};

void StartAdverts(Play& play)
{
    TelemetryCore::FirebaseReady();
    AdsManager::Instance().InitAds();
    play.RunFor(3); // until his eyes are open, too
}

void PretendToLiveWhereAdvertsAre()
{
    Device::Pretend({.country = "US"});
    QorSegmentation::StartAnew();
    RemoteConfig::ForgetAll();
}

struct Ways {
    const char* economy;
    const char* washing;
    const char* move;
    const char* fuel;
};

std::ostream& operator<<(std::ostream& out, const Ways& ways)
{
    return out << ways.economy << ways.washing;
}

class PaidWith : public testing::TestWithParam<Ways> {};

class Hands : public testing::TestWithParam<const char*> {
protected:
    Play play{"Gameplay", With(GetParam())};
    GameCanvas& hud = *GameCanvas::Instance;
    const Owner* he = nullptr;

    void SetUp() override
    {
        play.RunFor(3); // until his eyes are open
        static const Owner owner{play};
        he = &owner;
    }
    void MakeDirtyAndEmpty() const
    {
        he->info.dirty = 8;
        he->info.carFuel = 40;
        he->info.ApplyV2Job([](Economy::CarStateV2& state) { state.dirt = state.fuel = 0.8; });
    }
};

}

TEST_P(PaidWith, AGameThatIsLeftInTheMiddle)
{
    const auto [economy, washing, move, fuel] = GetParam();
    std::string folder = std::filesystem::temp_directory_path() / "hands-XXXXXX";
    ASSERT_TRUE(mkdtemp(folder.data()));
    const auto play = [&](const Play::Save& save, const std::function<void(const Owner&)>& deeds) {
        const bool isAsExpected = Play::InOwnProcess([&] {
            PretendToLiveWhereAdvertsAre();
            Play game("Gameplay", save, false, folder);
            StartAdverts(game);
            deeds(Owner{game});
        });
        EXPECT_TRUE(isAsExpected);
    };
    play(With(economy), [&](const Owner& he) {
        he.Park(he.wash);
        EXPECT_TRUE(he.Pay(*he.wash.TonomatCarWash, washing));
        EXPECT_TRUE(he.info.hasPaidForCarCleaning);
        he.Spray(7);
        EXPECT_TRUE(he.lance.pumpInside);
        he.PressUse(); // hangs it up
        EXPECT_TRUE(he.AreHandsFree() && !he.info.fullycarclean);
        he.BeMovedToThePump(move);
        he.Fill(4);
        EXPECT_TRUE(he.info.isRefuelling);
    });
    play({}, [&](const Owner& he) {
        const int32_t before = he.info.carRealPriceGold;
        he.Park(he.wash);
        he.Spray(16);
        EXPECT_TRUE(he.info.fullycarclean && he.AreHandsFree());
        he.Park(he.station);
        he.Fill(9);
        EXPECT_TRUE(he.AreHandsFree() && !he.nozzle.isInserted);
        EXPECT_STREQ(ServiceBay::Holding(&he.car), "fuel2");
        EXPECT_LT(he.info.carFuel, 100) << "he hasn't paid";
        EXPECT_TRUE(he.Pay(*he.station.GasStationLady, fuel));
        EXPECT_FALSE(ServiceBay::Holding(&he.car));
        EXPECT_GT(he.info.carRealPriceGold, before);
        Prefs::SetInt("value", he.info.carRealPriceGold);
    });
    play({}, [&](const Owner& he) {
        EXPECT_FALSE(he.info.hasPaidForCarCleaning || ServiceBay::Holding(&he.car));
        EXPECT_EQ(he.info.dirty, 0);
        EXPECT_EQ(he.car.Get<CarWear>()->Levels().x, 0) << "of dirt";
        EXPECT_EQ(he.info.carFuel, 100);
        EXPECT_NEAR(he.info.carRealPriceGold, Prefs::GetInt("value"), 5);
    });
    std::filesystem::remove_all(folder);
}

INSTANTIATE_TEST_SUITE_P(
    Ways, PaidWith,
    testing::Values(Ways{"v1", "BuyCarWashing", "checkToTeleportToRefuel", "PayFuelCar"},
                    Ways{"v1", "UseFreeCarWashing", "checkToTeleportToRefuel", "UseFreeRefuelling"},
                    Ways{"v1", "UnlockCarWashRewarded", "TeleportRewardedRefuel", "UnlockFuelRewarded"},
                    Ways{"v2", "BuyCarWashing", "checkToTeleportToRefuel", "PayFuelCar"},
                    Ways{"v2", "UseFreeCarWashing", "checkToTeleportToRefuel", "UnlockFuelRewarded"}),
    [](const auto& tested) { return std::string(tested.param.economy) + tested.param.washing; });

TEST(EmptyTank, IsFilledForWhoeverHasNoCoinLeft)
{
    PretendToLiveWhereAdvertsAre();
    Play::Save save = With("v2");
    save.emplace_back("Money", 0);
    save.emplace_back("v2_state_car3_1", CarState{.fuel = 1, .dirt = 0.1});
    Play play("Gameplay", save);
    StartAdverts(play);
    const Owner he{play};
    he.BeMovedToThePump("TeleportRewardedRefuel");
    he.Fill(9);
    EXPECT_TRUE(he.Pay(*he.station.GasStationLady, "UnlockFuelRewarded"));
    EXPECT_EQ(he.info.carFuel, 100);
}

TEST(HandsByTouch, KeepTheNozzleUntilHeLooksAtTheCar)
{
    Play play("Gameplay", With("v2"), true);
    play.RunFor(3); // until his eyes are open
    const Owner he{play};
    he.info.carFuel = 40;
    he.Park(he.station);
    ASSERT_TRUE(he.Use(he.nozzle.Object()));
    play.RunFor(2);
    const Vec3 here = he.hero.Object().Position(), car = he.car.Position();
    play.LookAt(here + here - car);
    he.PressUse();
    EXPECT_TRUE(he.nozzle.isHolding);
    play.LookAt(car);
    he.PressUse();
    EXPECT_TRUE(he.nozzle.isInserted);
}

TEST(HandsByTouch, KeepTheLanceOfWhoeverTapsTwice)
{
    Play play("Gameplay", With("v2"), true);
    play.RunFor(3); // until his eyes are open
    const Owner he{play};
    he.Park(he.wash);
    he.info.SaveWashTicket();
    ASSERT_TRUE(he.Use(he.lance.Object()));
    he.PressUse();
    EXPECT_TRUE(he.lance.isHolding);
    play.RunFor(2);
    he.PressUse();
    EXPECT_TRUE(he.AreHandsFree());
}

// Whatever takes him away from it.
TEST_P(Hands, KeepNoToolThatBelongsToItsPlace)
{
    he->Park(he->station);
    he->info.SaveWashTicket();
    const Vec3 home = he->car.Position();
    const std::function<void()> reasons[] = {
        [&] { he->StandAt(home + Vec3(30, 0, 0)); },
        [&] { FPSHandRotator::Instance->Switch_Hand(Hand_Type::Repair); },
        [&] {
            hud.CurrentSelectedCar = &he->car;
            hud.EnterCar();
            play.RunFor(0.5f);
            hud.ExitCar();
        },
    };
    for (const auto& leave : reasons)
        for (const bool isFuel : {true, false}) {
            he->Park(isFuel ? static_cast<const ServiceBay&>(he->station) : he->wash);
            const SceneObject& tool = isFuel ? he->nozzle.Object() : he->lance.Object();
            const Vec3 hook = tool.Position();
            EXPECT_TRUE(he->Use(tool));
            EXPECT_FALSE(he->AreHandsFree());
            leave();
            play.RunFor(0.2f);
            EXPECT_TRUE(he->AreHandsFree());
            EXPECT_LT(glm::distance(tool.Position(), hook), 0.01f);
            FPSHandRotator::Instance->Switch_Hand(Hand_Type::Free);
        }
}

// He can go to its end, and nowhere through the walls of the bay.
TEST_P(Hands, HoldALanceAsFarAsItsHoseReaches)
{
    he->Park(he->wash);
    he->info.SaveWashTicket();
    const WashHose& hose = *he->lance.Get<WashHose>();
    ASSERT_TRUE(he->Use(he->lance.Object()));
    he->StandAt(he->car.PointToWorld({2, 0, 2}));
    for (const Vec3& way : {Vec3(0, 0, 20), Vec3(20, 0, 0), Vec3(-20, 0, -3)}) {
        play.LookAt(he->car.PointToWorld(way));
        play.HoldStick({0, 1});
        play.RunFor(6);
        play.HoldStick({0, 0});
        EXPECT_LT(glm::distance(he->lance.Object().Position(), hose.anchor->Position()), hose.length + 0.3f);
        EXPECT_TRUE(he->lance.isHolding);
    }
}

TEST_P(Hands, ServeACarAgainWhenItNeedsIt)
{
    for (int time = 0; time < 2; ++time) {
        MakeDirtyAndEmpty();
        he->Park(he->wash);
        ASSERT_TRUE(he->Pay(*he->wash.TonomatCarWash, "BuyCarWashing"));
        he->Spray(10);
        EXPECT_TRUE(he->info.IsDirty());
        play.RunFor(6);
        EXPECT_FALSE(he->info.IsDirty());
        he->Park(he->station);
        he->Fill(7);
        EXPECT_TRUE(he->info.isRefuelling);
        play.RunFor(2);
        ASSERT_TRUE(he->Pay(*he->station.GasStationLady, "PayFuelCar"));
        EXPECT_EQ(he->info.carFuel, 100);

        // Now there is nothing to do, and nothing to pay.
        const int32_t money = Prefs::GetInt("Money");
        he->Use(he->nozzle.Object());
        he->Use(*he->station.GasStationLady);
        EXPECT_FALSE(hud.GasStationFuelPopup->IsActive());
        he->Park(he->wash);
        he->Use(*he->wash.TonomatCarWash);
        he->Use(he->lance.Object());
        EXPECT_FALSE(hud.WashingStationPopup->IsActive());
        EXPECT_TRUE(he->AreHandsFree());
        EXPECT_EQ(Prefs::GetInt("Money"), money);
    }
}

TEST_P(Hands, AreLedFromTheNozzleToTheCashier)
{
    MakeDirtyAndEmpty();
    he->Park(he->station);
    hud.CurrentSelectedCar = &he->car;
    hud.Show_Panel_CarOptions();
    EXPECT_FALSE(hud.TeleportToGasBtn->IsActive()) << "it stands there";
    ASSERT_TRUE(play.Press("Hide_Panel_CarOptions"));
    play.RunFor(1);
    EXPECT_EQ(he->station.NextStep(), &he->nozzle.Object());

    const Vec3 hook = he->nozzle.Object().Position();
    ASSERT_TRUE(he->Use(he->nozzle.Object()));
    EXPECT_EQ(he->station.NextStep(), &he->car);
    Vec3 aside = hook - he->car.Position();
    aside.y = 0;
    he->StandAt(hook + glm::normalize(aside) * 1.2f);
    play.LookAt(hook);
    he->PressUse();
    EXPECT_TRUE(he->nozzle.isInserted) << "the pump is between him and his car";
    play.RunFor(9);
    EXPECT_EQ(he->station.NextStep(), he->station.GasStationLady);
    play.RunFor(1.2f);
    EXPECT_EQ(TargetPointer::Instance->PointedTarget, he->station.GasStationLady)
        << "whatever his list goes on with";
}

INSTANTIATE_TEST_SUITE_P(InBothEconomies, Hands, testing::Values("v1", "v2"));
