// A player of the second economy comes back to where he left, one of the first finds his car there.
#include "engine/core/Find.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "meta/TutorialV2.h"
#include "packages/vehicle/CarController.h"
#include "play/Play.h"
#include "player/CameraScript.h"
#include "player/HeroPlayerScript.h"
#include "state/AdvancedGameManager.h"
#include "state/SessionStateV2.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarLoader.h"
#include "trading/ShowroomParkingSpots.h"

#include <gtest/gtest.h>

using namespace Hearthforge;

static Vec3 HeroAt()
{
    return HeroPlayerScript::Instance->Object().Position();
}

TEST(Session, GoesOnFromTheSamePlace)
{
    Play play("TestGround", {{"EconomyVariant", "v2"}, {"v2_session_pose", "3|0.5|-2|90"}});
    SessionStateV2::Ensure();
    play.RunFor(0.2f);
    EXPECT_NEAR(HeroAt().x, 3, 0.05f);
    EXPECT_NEAR(HeroAt().z, -2, 0.05f);
    EXPECT_NEAR(CameraScript::Instance->h, 90, 0.1f);

    HeroPlayerScript::Instance->Object().SetPosition(HeroAt() + Vec3(1, 0, 0));
    play.RunFor(5.2f);
    const std::string pose = Prefs::GetText("v2_session_pose");
    EXPECT_EQ(pose.substr(0, 2), "4|") << pose;

    AdvancedGameManager::Instance->CurrentMode = AdvancedGameManager::Mode::ReadingNote;
    HeroPlayerScript::Instance->Object().SetPosition(HeroAt() + Vec3(1, 0, 0));
    Loop::LoseFocus();
    EXPECT_EQ(Prefs::GetText("v2_session_pose"), pose);
}

TEST(Session, StaysWhereTheSceneBeginsWithoutAReadablePose)
{
    Play play("TestGround", {{"EconomyVariant", "v2"}});
    const Vec3 start = HeroAt();
    for (const char* unreadable :
         {"3|0.5|-2", "3|0.5|-2|90|1", "3|0.5|x|90", "3|0.5|-2|", "3|0.5|-2|1e300", "9000|0|0|0"}) {
        Prefs::SetText("v2_session_pose", unreadable);
        SceneObject* session = SceneObject::Create("Session");
        session->Add<SessionStateV2>();
        play.RunFor(0.2f);
        EXPECT_NEAR(HeroAt().x, start.x, 0.05f) << unreadable;
        session->Destroy();
    }
}

TEST(Session, GoesOnAtTheWheel)
{
    Play play("TestGround", {{"EconomyVariant", "v2"}, {"v2_session_car", "car3_1"}, {"v2_tut_step", 5}});
    SessionStateV2::Ensure();
    play.RunFor(1); // his cars come a little later
    SceneObject* car = CarLoader::Instantiate("car3", Vec3(6, 0.6f, 6), Quat(1, 0, 0, 0));
    car->Get<CarCustomization>()->CarPrefId = "car3_1";
    car->Get<CarInfoRandomizer>()->isPurchased = true;
    play.RunFor(0.5f);
    EXPECT_EQ(CarController::ActivePlayerCar, car->Get<CarController>().Get());
    EXPECT_TRUE(car->Get<CarInfoRandomizer>()->isInCar);
    EXPECT_TRUE(TutorialV2::WantsExitHint()) << "he may have arrived already";

    play.RunFor(5.2f);
    EXPECT_EQ(Prefs::GetText("v2_session_car"), "car3_1");
    EXPECT_NEAR(Prefs::GetFloat("PlayerTransform_car3_1_PosX"), 6, 0.5f);
}

TEST(Session, LeavesTheCarWhereItWasDrivenInTheFirstEconomy)
{
    Play play("Gameplay", {{"MyGarageCars", "car3_1,"}, {"GarageCarIdCounter", 1}});
    const ShowroomParkingSpots& yard = *ShowroomParkingSpots::instance;
    ASSERT_TRUE(play.WaitUntil([&yard] { return !yard.GetOwnedCars().empty(); }, 10));
    SceneObject& car = *yard.GetOwnedCars().front();
    Play::GetInto("car3_1");
    const auto drive = [&car] { car.SetPosition(car.Position() + Vec3(3, 0, 0)); };
    const auto saved = [] { return Prefs::GetFloat("PlayerTransform_car3_1_PosX"); };
    drive();
    play.RunFor(2.5f);
    EXPECT_NEAR(saved(), car.Position().x, 0.5f) << "the game may crash";
    drive();
    Loop::Pause();
    EXPECT_NEAR(saved(), car.Position().x, 0.5f);
}

TEST(Session, GoesOnInTheTown)
{
    Play play("Gameplay", {{"EconomyVariant", "v2"}});
    EXPECT_TRUE(Find::First<SessionStateV2>());
}
