// A scene in which the player begins at the wheel.
#include "town/SpawnLevel.h"
#include "engine/core/Find.h"
#include "engine/core/Scene.h"
#include "engine/core/SceneObject.h"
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
