// A scene in which the player begins at the wheel.
#include "town/SpawnLevel.h"
#include "engine/core/Find.h"
#include "engine/core/Scene.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/prefs/Prefs.h"
#include "packages/vehicle/CarController.h"
#include "play/Play.h"
#include "state/cars/CarCustomization.h"
#include "town/ExitCarBtn.h"

#include <gtest/gtest.h>

static SpawnLevel& Begin(bool hasStart)
{
    SceneObject* level = SceneObject::CreateTemplate("Level");
    auto* spawn = level->Add<SpawnLevel>();
    if (hasStart) {
        SceneObject* start = SceneObject::Create("Start");
        start->SetPosition({-40, 0.5f, -100});
        spawn->SpawnPoints.emplace_back(start);
    }
    return *level->Instantiate()->Get<SpawnLevel>();
}

TEST(SpawnLevel, PutsThePlayerAtTheWheelOfTheCarHeChose)
{
    Play play("DrivingGround", {{"currentSelectedCarString", "car7_2"}, {"TestDriveCar", "car12"}});
    const SpawnLevel& level = Begin(true);
    play.RunFor(3);
    CarController* car = CarController::ActivePlayerCar.Get();
    ASSERT_TRUE(car);
    EXPECT_EQ(&car->Object(), level.car_container.Get());
    EXPECT_EQ(car->Get<Hearthforge::CarCustomization>()->CarPrefId, "car12");
    EXPECT_FALSE(Prefs::Has("TestDriveCar"));
    EXPECT_TRUE(car->IsEngineRunning());
    EXPECT_NEAR(car->Object().Position().x, -40, 0.5f);

    auto* door = SceneObject::Create("Door")->Add<ExitCarBtn>();
    door->ExitAvatarFromCar();
    EXPECT_FALSE(car->canControl);
    door->ToggleExitCar();
    EXPECT_TRUE(car->canControl);
}

TEST(SpawnLevel, LeadsBackToTheTownWithoutACar)
{
    Play play("DrivingGround");
    Begin(false);
    EXPECT_TRUE(play.WaitUntil([] { return Scene::Active()->Name() == "Gameplay"; }, 40));
}

// Who fell out of the world stands at the start before he wonders; to whom is wedged in, that is offered.
static void FallAndGetStuck(bool isAmongOthers)
{
    Play play(isAmongOthers ? "GameSceneMap" : "DriftScene");
    SpawnLevel& level = *SpawnLevel::instance;
    ASSERT_TRUE(play.WaitUntil([] { return bool(CarController::ActivePlayerCar); }, 20));
    if (isAmongOthers) {
        level.car_container->Destroy();
        level.SpawnCar();
    }
    play.RunFor(3);
    CarController& car = *CarController::ActivePlayerCar;
    const auto metresFromStart = [&] {
        return glm::distance(car.Object().Position(), level.SpawnPoint->Position());
    };
    car.Object().SetPosition(car.Object().Position() - Space::Up * 5.0f);
    play.RunFor(3);
    EXPECT_LT(metresFromStart(), 4);

    car.Object().SetPosition(car.Object().Position() + Space::Forward * 12.0f);
    car.Get<Body>()->SetLockedPosition(Vec3(1));
    car.overridingInputs = CarInputs{.throttle = 1};
    play.RunFor(4);
    EXPECT_FALSE(play.Press("RepositionPlayer"));
    play.RunFor(6);
    EXPECT_TRUE(play.Press("RepositionPlayer"));
    EXPECT_LT(metresFromStart(), 4);
}

TEST(SpawnLevel, BringsBackWhoFellAndWhoeverCantGetAway)
{
    for (const bool isAmongOthers : {false, true})
        EXPECT_TRUE(Play::InOwnProcess([isAmongOthers] { FallAndGetStuck(isAmongOthers); }));
}
