// The drag race's own garage: cars, parts, upgrades, options, and the way to the strip.
#include "engine/audio/Audio.h"
#include "engine/core/Find.h"
#include "engine/core/Scene.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/Quality.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "minigames/MiniGameKeys.h"
#include "minigames/drag/Kelt_API.h"
#include "minigames/drag/Kelt_Player.h"
#include "minigames/drag/Kelt_PlayerVehicles.h"
#include "minigames/drag/garage/Kelt_Camera_Orbit.h"
#include "minigames/drag/garage/Kelt_MainMenuManager.h"
#include "minigames/drag/garage/Kelt_OptionsManager.h"
#include "minigames/drag/garage/Kelt_UI_Drag.h"
#include "minigames/drag/garage/Kelt_UI_PurchaseUpgrade.h"
#include "packages/vehicle/CarController.h"
#include "play/Experienced.h"
#include "state/cars/CarCustomization.h"

#include <gtest/gtest.h>

static std::string Message()
{
    const SceneObject* line = Find::Object("Info")->FindPath("Plate");
    return line->IsActive() ? line->FindPath("Text")->Get<Label>()->Text() : "";
}

TEST(DragGarage, SellsACarAndLetsHimRaceInIt)
{
    Play play("DragGarage", Experienced("v1", {{"Money", 12000}}));
    play.RunFor(0.5f);
    const Kelt_MainMenuManager& garage = *Kelt_MainMenuManager::instance;
    EXPECT_TRUE(Kelt_API::IsOwnedVehicle(0)) << "the first one is free";

    ASSERT_TRUE(play.Press("PreviousVehicle")); // to the dearest
    play.RunFor(0.1f);
    ASSERT_TRUE(play.Press("PurchaseVehicle"));
    play.RunFor(0.5f);
    EXPECT_EQ(Message(), "1588000 more money needed to purchase this vehicle!");
    EXPECT_FALSE(Kelt_API::IsOwnedVehicle(garage.selectedVehicleIndex));
    ASSERT_TRUE(play.Press("Close")) << "of the store, which offers coins";

    for (int i = 0; i < 2; ++i) {
        ASSERT_TRUE(play.Press("NextVehicle"));
        play.RunFor(0.1f);
    }
    ASSERT_EQ(garage.selectedVehicleIndex, 1);
    ASSERT_TRUE(play.Press("PurchaseVehicle"));
    play.RunFor(0.1f);
    EXPECT_EQ(Prefs::GetInt("Money"), 0);
    ASSERT_TRUE(play.Press("StartScene"));
    ASSERT_TRUE(play.WaitUntil([] { return Kelt_API::GetPlayerInRace(); }, 5));
    EXPECT_EQ(Scene::Active()->Name(), "CityDay");
    EXPECT_EQ(Kelt_API::GetPlayerInRace()->Get<Hearthforge::CarCustomization>()->CarId,
              Kelt_PlayerVehicles::Instance().playerVehicles[1].CarId);
}

TEST(DragGarage, KeepsOneThingOfAKindInTheCartAndSellsItOnce)
{
    Play play("DragGarage", Experienced("v1", {{"Money", 3000}}));
    play.RunFor(1);
    Kelt_MainMenuManager& garage = *Kelt_MainMenuManager::instance;
    const Kelt_CartItem red{CartItemType::Paint, "TestRed", 900, "#FF0000"},
        blue{CartItemType::Paint, "TestBlue", 1000, "#0000FF"},
        neon{CartItemType::Neon, "TestNeon", 4000, "#00FF00"};
    for (const Kelt_CartItem& item : {red, blue, neon})
        garage.CheckItemPurchased(item);
    EXPECT_EQ(garage.itemsInCart.size(), 2U);
    garage.PurchaseCart();
    EXPECT_EQ(Prefs::GetInt("Money"), 3000) << "it is too dear";
    garage.RemoveItemFromCart(neon);
    garage.PurchaseCart();
    garage.PurchaseCart();
    EXPECT_EQ(Prefs::GetInt("Money"), 2000);
    garage.CheckItemPurchased(red);
    garage.CheckItemPurchased(blue);
    EXPECT_TRUE(garage.itemsInCart.empty()) << "what he has takes the place of what he wanted";
    garage.CheckItemPurchased(red);
    garage.PurchaseCart();
    garage.CheckItemPurchased(blue); // which is his: he puts it on again

    const auto isBlue = [](const Kelt_Vehicle& car) {
        return car.Get<Hearthforge::CarCustomization>()->BodyPaint()->GetColor(PropertyId("_BaseColor")) ==
               Color{0, 0, 1, 1};
    };
    EXPECT_TRUE(isBlue(*garage.currentVehicle));
    for (const char* car : {"car5", "car5_1"}) {
        MiniGameKeys::DragCar.Set(car);
        const Kelt_Player* racing = Kelt_API::GetPlayer(*Find::Object("Kelt_SpawnPoint"));
        play.RunFor(0.2f);
        EXPECT_EQ(isBlue(*racing), car == std::string_view("car5")) << "cars from the town keep their look";
    }
}

TEST(DragGarage, MakesACarStrongerLevelByLevel)
{
    Play play("DragGarage", Experienced("v1", {{"Money", 12000}}));
    play.RunFor(0.5f);
    play.Click(*Find::Object("Cars")->FindPath("Parts"));
    play.Click(*Find::Object("Kinds")->FindPath("Engine"));
    play.RunFor(1.5f);
    const Kelt_UI_PurchaseUpgrade& engine = *Find::First<Kelt_UI_PurchaseUpgrade>();
    const int32_t moneyLeft[]{11000, 9000, 6000, 2000, 2000}; // the fifth level costs 5000
    for (const int32_t left : moneyLeft) {
        play.Click(engine.Object());
        play.RunFor(0.1f);
        EXPECT_EQ(Prefs::GetInt("Money"), left);
    }
    EXPECT_EQ(engine.UpgradeLevel(), 4);
    EXPECT_FLOAT_EQ(CarController::ActivePlayerCar->engineFactor, 1.16f);
    Kelt_API::ChangeMoney(3000);
    ASSERT_TRUE(play.Press("Close"));
    for (int i = 0; i < 2; ++i) {
        play.Click(engine.Object());
        play.RunFor(0.1f);
    }
    EXPECT_EQ(Prefs::GetInt("Money"), 0) << "there is no sixth level";
    EXPECT_TRUE(engine.isUpgraded);
}

TEST(DragGarage, KeepsOptionsOfItsOwn)
{
    Play play("DragGarage", Experienced("v1"));
    play.RunFor(0.5f);
    ASSERT_TRUE(play.Press("LoadSettings"));
    play.RunFor(0.5f);
    EXPECT_EQ(Quality::Level(), 2);
    EXPECT_FLOAT_EQ(Camera::Main()->farClip, 500);
    ASSERT_TRUE(play.Press("SetQualityUltra"));
    EXPECT_EQ(Prefs::GetInt("Kelt_Quality"), 2) << "the best that there is";
    const Kelt_OptionsManager& options = *Kelt_OptionsManager::Instance;
    EXPECT_TRUE(options.qualityMarks[3]->IsActive());
    EXPECT_FALSE(options.qualityMarks[2]->IsActive());
    options.SetAudioVolume(0.25f);
    EXPECT_FLOAT_EQ(Audio::ListenerVolume(), 0.25f);

    const std::pair<const char*, const char*> names[]{{"Ann", "Player"}, {"Zoë!", "Zoë!"}};
    for (const auto& [typed, kept] : names) {
        Kelt_MainMenuManager::SetPlayerName(typed);
        EXPECT_EQ(Kelt_API::GetPlayerName(), kept);
    }
}

TEST(DragGarage, TurnsTheViewUntilSomebodyDragsIt)
{
    Play play("DragGarage", Experienced("v1"));
    play.RunFor(0.5f);
    Kelt_Camera_Orbit& camera = *Find::First<Kelt_Camera_Orbit>();
    const auto turnedIn = [&](float seconds) {
        const float before = Space::ToEuler(camera.Object().Rotation()).y;
        play.RunFor(seconds);
        return Space::DeltaAngle(before, Space::ToEuler(camera.Object().Rotation()).y);
    };
    EXPECT_NEAR(turnedIn(1), 7.5f, 0.8f);
    Kelt_UI_Drag::dragInput = {10, 50};
    EXPECT_NEAR(turnedIn(2), 30, 0.5f);
    EXPECT_NEAR(Space::ToEuler(camera.Object().Rotation()).x, 45, 0.1f) << "no higher";
    EXPECT_NEAR(turnedIn(1), 0, 0.1f);
    play.RunFor(1);
    EXPECT_GT(turnedIn(1), 5);

    camera.ApplyCameraAngleAndFOV({4, 120, 0}, 40, 1);
    camera.SetOrbiting(false);
    Kelt_UI_Drag::dragInput = {10, 0};
    play.RunFor(1.2f);
    EXPECT_NEAR(Space::ToEuler(camera.Object().Rotation()).y, 120, 0.1f);
    EXPECT_FLOAT_EQ(camera.Get<Camera>()->fieldOfView, 40);
}

TEST(DragRace, KeepsItsValuesInOrder)
{
    Play play("DragGarage", {{"Vehicle", 99}});
    EXPECT_EQ(Kelt_API::GetVehicle(), 0);
    for (const int32_t outside : {-1, int32_t(Kelt_PlayerVehicles::Instance().playerVehicles.size())}) {
        Kelt_API::SetVehicle(3);
        EXPECT_FALSE(Kelt_API::HasVehicle(outside));
        EXPECT_EQ(Kelt_API::GetVehicle(), 0);
    }
    Prefs::Delete("Money");
    Kelt_API::ChangeMoney(-500);
    EXPECT_EQ(Prefs::GetInt("Money"), 9500);

    const std::pair<float, const char*> times[]{
        {0, "00:000"}, {9.25f, "09:250"}, {60, "1:00:000"}, {75.5f, "1:15:500"}};
    for (const auto& [seconds, text] : times)
        EXPECT_EQ(Kelt_TimeUtility::ConvertSecondsToTimeFormat(seconds), text);
}

TEST(DragRace, MakesThePlayersCarFromWhatTheTownHandedOver)
{
    Play play("DragGarage");
    const std::pair<const char*, int32_t> cars[]{{"car12_3", 12}, {"car7", 7}, {"", 0}, {"_3", 0}};
    for (const auto& [handedOver, model] : cars) {
        MiniGameKeys::DragCar.Set(handedOver);
        const Kelt_Player* car = Kelt_API::GetPlayer(*Find::Object("Kelt_SpawnPoint"));
        ASSERT_TRUE(car) << handedOver;
        EXPECT_EQ(car->Get<Hearthforge::CarCustomization>()->CarId, model);
        EXPECT_EQ(car->Get<Hearthforge::CarCustomization>()->CarPrefId, handedOver);
    }
}
