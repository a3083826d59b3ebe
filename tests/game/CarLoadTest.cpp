// Models of cars come when they are needed and go when they aren't.
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "play/Play.h"
#include "state/cars/CarAssetRef.h"
#include "state/cars/CarLoader.h"

#include <gtest/gtest.h>

TEST(CarLoad, FindsTheModelByAnyName)
{
    const char* const cases[][2] = {{"", "car0"}, {"car7", "car7"}, {"Car7_12", "car7"}, {"CAR7", "car7"}};
    for (const auto& [name, key] : cases)
        EXPECT_EQ(CarLoader::KeyFor(name), key);
    EXPECT_EQ(CarLoader::KeyFor(12), "car12");
}

TEST(CarLoad, LetsAModelGoHalfAMinuteAfterItsLastCar)
{
    Play play("TestGround");
    SceneObject* one = CarLoader::Instantiate("car5_1", Vec3(0), Quat(1, 0, 0, 0));
    SceneObject* hidden = SceneObject::Create("garage");
    hidden->SetActive(false);
    SceneObject* other = CarLoader::Instantiate(*CarLoader::LoadSync("car5"), hidden);
    EXPECT_EQ(CarLoader::Track(*one, "car6")->Get<CarAssetRef>()->Key(), "car5") << "it counts once";
    one->Destroy();
    play.RunFor(40);
    EXPECT_TRUE(CarLoader::IsLoaded("car5"));
    other->Destroy();
    play.RunFor(29);
    EXPECT_TRUE(CarLoader::IsLoaded("car5"));
    CarLoader::Preload("car5"); // somebody may need it soon
    play.RunFor(29);
    EXPECT_TRUE(CarLoader::IsLoaded("car5"));
    play.RunFor(3);
    EXPECT_FALSE(CarLoader::IsLoaded("car5"));
}

static const SceneObject* loaded;

TEST(CarLoad, WaitsWithoutHoldingUpTheGame)
{
    Play play("TestGround");
    Log::Capture log;
    SceneObject* asking = SceneObject::Create("asking");
    CarAssetRef* owner = asking->Add<CarAssetRef>();
    owner->StartRoutine(CarLoader::Load("car8", [](const SceneObject* model) { loaded = model; }));
    EXPECT_TRUE(play.WaitUntil([] { return loaded != nullptr; }, 20));
    EXPECT_EQ(loaded->Name(), "car8");
    owner->StartRoutine(CarLoader::Load("car999", [](const SceneObject* model) { loaded = model; }));
    EXPECT_TRUE(play.WaitUntil([] { return loaded == nullptr; }, 20));
    EXPECT_TRUE(log.Contains("CarLoader: failed to load car999: "));
    EXPECT_FALSE(CarLoader::IsLoaded("car999"));
}

TEST(CarLoad, KeepsAModelForWhoWaitsHoweverLongItTakes)
{
    Play play("TestGround");
    CarAssetRef* owner = SceneObject::Create("asking")->Add<CarAssetRef>();
    bool hasCome = false;
    loaded = nullptr;
    play.SetFrame(31);
    owner->StartRoutine(CarLoader::Load("car9", [&hasCome](const SceneObject* model) {
        hasCome = true;
        loaded = model;
    }));
    EXPECT_TRUE(play.WaitUntil([&hasCome] { return hasCome; }, 100000));
    EXPECT_NE(loaded, nullptr);
}
