// Drifts and the speed test: how one gets there, what is earned, and the way back.
#include "engine/audio/AudioSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Scene.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "minigames/DragRacePopup.h"
#include "minigames/DragRacingSpot.h"
#include "minigames/DriftingSpot.h"
#include "minigames/SpeedTestSpot.h"
#include "minigames/drag/Kelt_GameplayManager.h"
#include "minigames/drag/Kelt_PermanentThrottleApplier.h"
#include "minigames/drag/Kelt_Player.h"
#include "minigames/drift/DriftController.h"
#include "minigames/drift/DriftUI.h"
#include "minigames/speed/MyCarPrefab.h"
#include "minigames/speed/TopSpeeds.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/CarFigures.h"
#include "play/Experienced.h"
#include "player/HeroPlayerScript.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/loading/DPLoadScreen.h"
#include "ui/menus/PauseMenu.h"
#include "ui/menus/QuitButton.h"
#include "world/DealershipDoor.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

using Hearthforge::HeroPlayerScript;

static bool Arrive(Play& play, std::string_view scene)
{
    return play.WaitUntil([&] { return Scene::Active()->Name() == scene && !DPLoadScreen::IsShown(); }, 60);
}

// Moves the car as no driver could: sideways or straight on, as fast as wanted.
static void Push(Play& play, float seconds, float sideways)
{
    CarController& car = *CarController::ActivePlayerCar;
    const Vec3 start(-30, 0.6f, 0);
    const Quat heading = Space::Yaw(90);
    for (float passed = 0; passed < seconds; passed += Play::Frame) {
        const Vec3 place = car.Object().Position();
        const bool isOnRoad = std::abs(place.z) < 5 && place.x < 60;
        car.Object().SetPositionAndRotation(isOnRoad ? place : start, heading);
        car.Get<Body>()->SetAngularVelocity(Vec3(0));
        car.Get<Body>()->SetVelocity(heading * glm::normalize(Vec3(sideways, 0, 1)) * 25.0f);
        play.RunFor(Play::Frame);
    }
}

TEST(Drift, PaysOnceItsPointsAreSafeAndNothingAfterAHit)
{
    Play play("DriftScene", Experienced("v1", {{"currentSelectedCarString", "car24_1"}, {"Money", 500}}));
    ASSERT_TRUE(play.WaitUntil([] { return bool(CarController::ActivePlayerCar); }, 20));
    play.RunFor(3);
    DriftController& drift = *Find::First<DriftController>();

    Push(play, 3, 1);
    ASSERT_TRUE(drift.HasDriftStarted);
    EXPECT_GT(drift.CurrentPoints, 1000);
    EXPECT_GT(drift.CurrentMultiplier, 1.4f);
    EXPECT_EQ(Prefs::GetInt("Money"), 500);
    Push(play, 2.5f, 0);
    EXPECT_FALSE(drift.HasDriftStarted);
    const int32_t points = drift.TotalPoints;
    EXPECT_GT(points, 1000);
    EXPECT_EQ(Prefs::GetInt("Money"), 500 + points / 100);

    Push(play, 2, 1);
    ASSERT_TRUE(drift.HasDriftStarted);
    CarController::ActivePlayerCar->onCrashed.Raise(6);
    EXPECT_FALSE(drift.HasDriftStarted);
    Push(play, 0.5f, 1);
    EXPECT_FALSE(drift.HasDriftStarted) << "a hit ends the sliding for a second";
    EXPECT_EQ(drift.TotalPoints, points);
    EXPECT_EQ(Prefs::GetInt("Money"), 500 + points / 100);
}

TEST(Drift, IsThereAtOnceForWhoBuysItAtItsDoor)
{
    Play play("Gameplay", Experienced("v1", {{"DriftingUnlocked", {}}}));
    play.RunFor(2);
    HeroPlayerScript::Instance->StandAt(DriftingSpot::instance->Object().Position(), 0);
    play.RunFor(1.5f);
    ASSERT_TRUE(play.Press("BuyAndClosePopup"));
    play.RunFor(1);
    EXPECT_TRUE(Hearthforge::GameCanvas::Instance->DriftingPopup.activeSelf());
}

TEST(Drift, WritesItsFigures)
{
    EXPECT_EQ(DriftUI::FormatPoints(12345.9f), "12 345");
    EXPECT_EQ(DriftUI::FormatTime(75.36f), "01:15.3");
    EXPECT_EQ(DriftUI::FormatTime(-2), "00:00.0");
    EXPECT_EQ(DriftUI::FormatMultiplier(2.2f), "2.2x");
}

TEST(SpeedTest, IsPaidForOnceAndLeadsBackBesideItsSpotWithTheOfficeAsItWas)
{
    Play play("Gameplay", Experienced("v1", {{"MyGarageCars", "car24_1,"},
                                             {"carSalePrice_car24_1", 9000},
                                             {"Money", 1000},
                                             {"LastLevelPopupShown", 99},
                                             {"RemoveAds", 1}}));
    play.RunFor(3);
    DealershipDoor::OpenForTheDay("");
    Hearthforge::GameCanvas::Instance->SpeedTestPopup.SetActive(true);
    play.RunFor(1);
    MyCarPrefab* row = Find::First<MyCarPrefab>();
    ASSERT_TRUE(row);
    Play::Call(*row, "BuyEntry");
    Play::Call(*row, "BuyEntry");
    EXPECT_EQ(Prefs::GetInt("Money"), 700);
    ASSERT_TRUE(Arrive(play, "Speedway"));
    ASSERT_TRUE(play.WaitUntil([] { return bool(CarController::ActivePlayerCar); }, 20));
    play.RunFor(2);

    // Past the camera at 50 m/s, then slower: the better one stays.
    const SceneObject& camera = *Find::Object("SpeedCamera");
    SceneObject& car = CarController::ActivePlayerCar->Object();
    for (const float speed : {50.0f, 30.0f}) {
        car.SetPositionAndRotation(camera.PointToWorld({0, -1.4f, -20}), camera.Rotation());
        car.Get<Body>()->SetVelocity(camera.Forward() * speed);
        play.RunFor(1);
    }
    const int32_t best = TopSpeeds::Of(24);
    EXPECT_GT(best, 150);
    EXPECT_LE(best, 185);
    EXPECT_EQ(Prefs::GetText("TopSpeedCarsCollection"), "24,");

    Find::First<PauseMenu>()->ExitMiniGame();
    ASSERT_TRUE(Arrive(play, "Gameplay"));
    play.RunFor(2);
    const Vec3 spot = Find::First<SpeedTestSpot>()->Object().Position();
    const float away = glm::distance(HeroPlayerScript::Instance->Object().Position(), spot);
    EXPECT_GT(away, 4);
    EXPECT_LT(away, 25);
    EXPECT_FALSE(Hearthforge::GameCanvas::Instance->SpeedTestPopup.activeSelf());
    EXPECT_TRUE(ShowroomParkingSpots::instance->DealershipOpen);
    EXPECT_EQ(ShowroomParkingSpots::TelemetryCarsOnSale(), 1);
}

TEST(SpeedTest, IsLongEnoughForTheFastestCarAndHoldsItAtTheEnd)
{
    Play play("Speedway", Experienced("v1", {{"currentSelectedCarString", "car43"}}));
    play.RunFor(3);
    CarController& car = *CarController::ActivePlayerCar;
    car.Object().Add<Kelt_PermanentThrottleApplier>();
    ASSERT_TRUE(play.WaitUntil([] { return TopSpeeds::Of(43) > 0; }, 60));
    EXPECT_GT(float(TopSpeeds::Of(43)), 0.9f * car.Get<CarFigures>()->topSpeed);
    play.RunFor(15);
    EXPECT_NEAR(car.Object().Position().z, 3600, 50);
}

TEST(SpeedTest, LeadsBackBesideItsSpotByWayOfTheMainMenuToo)
{
    Play play("Speedway", Experienced("v1", {{"MyGarageCars", "car24_1,"}, {"DrivenCar", "24"}}));
    play.RunFor(2);
    Find::First<PauseMenu>()->MainMenu();
    EXPECT_EQ(Prefs::GetInt("ComingFromSpeedTest"), 1);
}

TEST(DragRace, PaysTheWinnerOnceAndChargesForAnother)
{
    Play play("CityDay", Experienced("v1", {{"MyDragRaceCarString", "car24_1"},
                                            {"opponentDragRaceCarString", "car24"},
                                            {"DragRaceBetPrice", 1875},
                                            {"DragRaceBetPaid", 1},
                                            {"MiniGameStake", 1875},
                                            {"Money", 100},
                                            {"RemoveAds", 1}}));
    play.RunFor(1);
    Kelt_GameplayManager& race = *Kelt_GameplayManager::Instance();
    Kelt_Player& player = *race.spawnedPlayerVehicle;
    race.OnRaceFinish(player); // before the start nobody can win
    ASSERT_TRUE(play.WaitUntil([&] { return race.raceStarted; }, 5));
    EXPECT_EQ(Prefs::GetInt("MiniGameStake"), 0);
    EXPECT_FALSE(race.winnerVehicle);

    const SceneObject& finish = *Find::Object("FinishLine");
    player.Object().SetPositionAndRotation({0, 0.6f, finish.Position().z - 8}, Quat(1, 0, 0, 0));
    player.Get<Body>()->SetVelocity({0, 0, 30});
    play.RunFor(2);
    EXPECT_EQ(race.winnerVehicle, &player);
    race.OnRaceFinish(player);
    EXPECT_EQ(Prefs::GetInt("Money"), 100 + 2500 + 2 * 1875);
    EXPECT_EQ(Prefs::GetInt("DragRaceCoinsWon"), 2500 + 1875) << "his next rival knows of it";

    Play::Call(race, "Restart");
    Play::Call(race, "Restart");
    EXPECT_EQ(Prefs::GetInt("Money"), 100 + 2500 + 1875);
    ASSERT_TRUE(play.WaitUntil([] { return DPLoadScreen::IsShown(); }, 5));
}

TEST(DragRace, TakesOneStakeFromWhoStartsAnewBeforeTheStart)
{
    Play play("CityDay", Experienced("v1", {{"MyDragRaceCarString", "car24_1"},
                                            {"opponentDragRaceCarString", "car24"},
                                            {"DragRaceBetPrice", 500},
                                            {"MiniGameStake", 500},
                                            {"Money", 0},
                                            {"RemoveAds", 1}}));
    play.RunFor(1);
    Find::First<PauseMenu>()->PauseGame();
    ASSERT_TRUE(play.Press("RestartGame"));
    EXPECT_EQ(Prefs::GetInt("Money"), 0);
    EXPECT_EQ(Prefs::GetInt("MiniGameStake"), 500);
    EXPECT_TRUE(play.WaitUntil([] { return DPLoadScreen::IsShown(); }, 5));
}

TEST(DragRace, BeginsOnceANewcomerHasReadHowItIsDriven)
{
    Play play("CityDay", Experienced("v1", {{"MyDragRaceCarString", "car24_1"},
                                            {"opponentDragRaceCarString", "car3"},
                                            {"Kelt_FirstTime", {}}}));
    play.RunFor(10);
    const Kelt_GameplayManager& race = *Kelt_GameplayManager::Instance();
    EXPECT_FALSE(race.raceStarted);
    ASSERT_TRUE(play.Press("CloseTutorial"));
    play.RunFor(2.5f);
    EXPECT_FALSE(race.raceStarted);
    Kelt_Player& player = *race.spawnedPlayerVehicle;
    std::vector<LaunchQuality> launches;
    player.onLaunched.Add(&player, [&](LaunchQuality grade) { launches.push_back(grade); });
    ASSERT_TRUE(play.WaitUntil(
        [&] {
            player.ShiftUp(); // too early for any gear
            return race.raceStarted;
        },
        2));
    player.ShiftUp();
    play.RunFor(0.5f);
    EXPECT_EQ(launches, std::vector{LaunchQuality::Bad}) << "nobody skips the grade of his start";
}

TEST(DragRace, IsWonByGoodShiftsUntilWordOfThemGetsRound)
{
    struct Case {
        float missedBy;     // revs
        int32_t won, stake; // coins
        bool wins;
    };
    for (const Case& each : {Case{0, 0, 500, true}, Case{-1500, 0, 500, false}, Case{0, 18000, 500, false},
                             Case{0, 18000, 50000, true}, Case{-1000, -9000, 500, true}}) {
        SCOPED_TRACE(fmt::format("missed by {}, won {}, stake {}", each.missedBy, each.won, each.stake));
        EXPECT_TRUE(Play::InOwnProcess([&] {
            Play play("CityDay", Experienced("v1", {{"MyDragRaceCarString", "car24_1"},
                                                    {"opponentDragRaceCarString", "car24"},
                                                    {"DragRaceBetPrice", each.stake},
                                                    {"DragRaceCoinsWon", each.won}}));
            play.RunFor(0.5f);
            const Kelt_GameplayManager& race = *Kelt_GameplayManager::Instance();
            Kelt_Player& player = *race.spawnedPlayerVehicle;
            EXPECT_TRUE(play.WaitUntil(
                [&] {
                    CarInputs gas;
                    gas.throttle = player.rpm < player.optimalLaunchRPM + each.missedBy ? 1.0f : 0.0f;
                    if (!race.raceStarted)
                        player.Car().overridingInputs = gas;
                    else if (player.time > 0.4f &&
                             player.Car().EngineRPM() > player.optimalGearRPM + each.missedBy)
                        player.ShiftUp();
                    return bool(race.winnerVehicle);
                },
                40));
            EXPECT_EQ(race.winnerVehicle == &player, each.wins);
        }));
    }
}

TEST(DragRace, ABlownEngineLosesIt)
{
    Play play("CityDay", Experienced("v1", {{"MyDragRaceCarString", "car24_1"},
                                            {"opponentDragRaceCarString", "car3"},
                                            {"DragRaceBetPrice", 8},
                                            {"Money", 7}}));
    play.RunFor(1);
    Kelt_GameplayManager& race = *Kelt_GameplayManager::Instance();
    ASSERT_TRUE(play.WaitUntil([&] { return race.spawnedPlayerVehicle->engineBlown; }, 30))
        << "in first gear";
    EXPECT_EQ(race.winnerVehicle, race.spawnedOpponentVehicle);
    EXPECT_FALSE(race.raceStarted);
    EXPECT_EQ(Prefs::GetInt("Money"), 7);
    Find::First<PauseMenu>()->PauseGame();
    EXPECT_FALSE(play.Press("RestartGame")) << "that costs 8";
}

TEST(DragRace, SoundsOfHisOwnEngineFirstAndStandsStillAsSoonAsHePauses)
{
    Play play("CityDay",
              Experienced("v1", {{"MyDragRaceCarString", "car24_1"}, {"opponentDragRaceCarString", "car3"}}));
    play.RunFor(1);
    const Kelt_GameplayManager& race = *Kelt_GameplayManager::Instance();
    for (const Ref<Kelt_Player>& car : {race.spawnedPlayerVehicle, race.spawnedOpponentVehicle}) {
        const SceneObject* engine = car->Object().FindBelow("once");
        ASSERT_TRUE(engine);
        EXPECT_EQ(engine->Get<AudioSource>()->isPositional, car->isOpponent);
    }
    PauseMenu& menu = *Find::First<PauseMenu>();
    menu.PauseGame();
    EXPECT_LT(Clock::Scale(), 0.01f);
    play.RunFor(2);
    EXPECT_TRUE(play.Press("ResumeGame"));
    EXPECT_EQ(Clock::Scale(), 1);
}

TEST(DragRace, IsQuitByWhoeverLeavesItForTheMainMenu)
{
    const Log::Capture log;
    Play play("CityDay",
              Experienced("v1", {{"MyDragRaceCarString", "car24_1"}, {"opponentDragRaceCarString", "car3"}}));
    play.RunFor(1);
    Find::First<PauseMenu>()->MainMenu();
    EXPECT_TRUE(log.Contains("minigame_end mode=drag result=quit"));
}

TEST(DragRace, SaysWhyTheRivalIsQuick)
{
    Play play("Gameplay", Experienced("v2", {{"MyGarageCars", "car5_1,"}, {"LastLevelPopupShown", 99}}));
    play.RunFor(2);
    const PanelHandle panel(PanelId::DragRacePopup);
    panel.SetActive(true);
    play.RunFor(0.5f);
    DragRacePopup& popup = *Find::First<DragRacePopup>();
    for (const int32_t won : {0, 1'000'000}) {
        Prefs::SetInt("DragRaceCoinsWon", won);
        popup.OpenVsPopup("car5_1");
        EXPECT_EQ(popup.quickRival->IsActive(), won > 0);
    }
}

TEST(DragRace, NamesTheStakeToWhoQuitsTheGame)
{
    for (const int32_t isPaid : {1, 0})
        EXPECT_TRUE(Play::InOwnProcess([isPaid] {
            Play play("CityDay", Experienced("v1", {{"MyDragRaceCarString", "car24_1"},
                                                    {"opponentDragRaceCarString", "car24"},
                                                    {"DragRaceBetPrice", 1875},
                                                    {"DragRaceBetPaid", isPaid}}));
            EXPECT_TRUE(play.WaitUntil([] { return Kelt_GameplayManager::Instance()->raceStarted; }, 10));
            Find::First<PauseMenu>()->PauseGame();
            play.RunFor(0.5f);
            for (const char* way : {"ExitMiniGame", "MainMenu", "RestartGame"})
                if (isPaid == 1) {
                    EXPECT_TRUE(play.Press(way));
                    play.RunFor(0.5f);
                    EXPECT_FALSE(DPLoadScreen::IsShown()) << way;
                    const bool paysAgain = std::string_view(way) == "RestartGame";
                    EXPECT_EQ(Find::First<QuitButton>()->answer->Text(),
                              paysAgain ? "Start again (1.875)" : "Leave");
                    play.PressKey(Key::Escape);
                    play.RunFor(0.5f);
                }
            EXPECT_TRUE(play.Press("Press"));
            if (isPaid == 1) {
                play.RunFor(0.5f);
                EXPECT_FALSE(Loop::IsQuitting());
                EXPECT_NE(Find::First<QuitButton>()->loss->Text().find("1.875"), std::string::npos);
                EXPECT_TRUE(play.Press("Quit"));
            }
            EXPECT_TRUE(Loop::IsQuitting());
        }));
}

TEST(DragRace, LetsWhoeverMayNotRaceYetDriveOn)
{
    Play play("Gameplay", Experienced("v1", {{"MyGarageCars", "car24_1,"},
                                             {"LastLevelPopupShown", 99},
                                             {"DragRacingUnlocked", {}}}));
    play.RunFor(3);
    Play::GetInto("car24_1");
    play.RunFor(1);
    CarController& car = *CarController::ActivePlayerCar;
    const SceneObject& spot = Find::First<DragRacingSpot>()->Object();
    car.Object().SetPositionAndRotation(spot.PointToWorld({0, 0.6f, 0}), spot.Rotation());
    play.RunFor(1);
    ASSERT_TRUE(Hearthforge::GameCanvas::Instance->UnlockSpotPopup.activeSelf());
    EXPECT_FALSE(car.canControl);
    play.PressKey(Key::Escape);
    play.RunFor(1);
    EXPECT_TRUE(car.canControl && car.IsEngineRunning());
}

TEST(MiniGameSpots, LeaveThePlayersCarsSideBySideWithAWayOut)
{
    const std::vector<std::string> cars{"car24_1", "car3_2"};
    Play play("Gameplay",
              Experienced("v1", {{"MyGarageCars", "car24_1,car3_2,"}, {"LastLevelPopupShown", 99}}));
    play.RunFor(3);
    for (const MiniGameSpot* spot : Find::All<MiniGameSpot>()) {
        SCOPED_TRACE(spot->Object().Name());
        for (const std::string& id : cars) {
            Play::GetInto(id);
            play.RunFor(1);
            SceneObject& car = CarController::ActivePlayerCar->Object();
            car.SetPosition(spot->Object().PointToWorld({0, 0.6f, 0}));
            play.RunFor(1);
            MiniGameSpot::ParkOutside();
            EXPECT_GT(glm::distance(car.Position(), spot->Object().Position()), 8);
            EXPECT_FALSE(ShowroomParkingSpots::instance->OverlapsAnotherCar(car));
            RayHit ahead;
            for (const float side : {-0.9f, 0.0f, 0.9f})
                EXPECT_FALSE(id == cars.front() &&
                             Physics::Ray(car.PointToWorld({side, 0.2f, 3}), car.Forward(), 7, ahead))
                    << ahead.collider->Object().Name();
            play.RunFor(1);
            Hearthforge::GameCanvas::Instance->ExitCar();
            play.RunFor(0.5f);
        }
    }
}

TEST(DragRace, ReturnsTheStakeOfARaceThatNeverBegan)
{
    Play play("Gameplay",
              Experienced("v1", {{"Money", 50}, {"MiniGameStake", 700}, {"LastLevelPopupShown", 99}}));
    play.RunFor(0.6f);
    EXPECT_EQ(Prefs::GetInt("Money"), 750);
    EXPECT_EQ(Find::Object("NotificationBand")->FindPath("Slot/Pill/Title")->Get<Label>()->Text(),
              "It couldn't begin. You have your coins back.");
}
