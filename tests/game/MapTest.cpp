// The map over the whole screen, its routes, and the bus.
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Rectangle.h"
#include "hud/GameCanvas.h"
#include "packages/map/RouteNavigator.h"
#include "packages/map/TownMap.h"
#include "play/AdvertPlay.h"
#include "play/Experienced.h"
#include "player/HeroPlayerScript.h"
#include "player/yard/TrashBag.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarLoader.h"
#include "state/cars/CarSafety.h"
#include "town/BusCardV2.h"
#include "town/BusStop.h"
#include "town/Destination.h"
#include "town/MapFocus.h"
#include "town/MinimapIcons.h"
#include "town/MinimapOptions.h"
#include "town/TaxiCardV2.h"
#include "town/TransportV2.h"
#include "town/WorldMap.h"
#include "town/WorldMapIcon.h"
#include "town/WorldMapIconView.h"
#include "town/WorldMapRoute.h"
#include "trading/ShowroomParkingSpots.h"
#include "world/DayNightManager.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace Hearthforge;

static Play::Save SaveFor(const char* economy, float hour)
{
    return Experienced(economy, {{"Money", 120},
                                 {"PlayerLevel", 5},
                                 {"AuctionUnlocked", 1},
                                 {"GarageTuningUnlocked", 1},
                                 {"Day", 8},
                                 {"DayTime", hour * 3600}});
}

static void OpenCard(Play& play, const char* pin)
{
    if (!WorldMap::instance->IsFullScreen)
        WorldMap::instance->ToggleSize();
    play.RunFor(1);
    Find::Object(pin)->Get<WorldMapIcon>()->View->Tap();
    play.RunFor(0.5f);
}

static float DistanceTo(const char* stop)
{
    return glm::distance(HeroPlayerScript::Instance->Object().Position(), Find::Object(stop)->Position());
}

TEST(Map, TakesThePlayerByBusForCoins)
{
    Play play("Gameplay", SaveFor("v1", 12));
    play.RunFor(2);
    Find::Object("CarRepairMinimap")->Get<WorldMapIcon>()->View->Tap();
    EXPECT_FALSE(WorldMap::instance->LastTappedIcon) << "the small map's pins can't be pressed";

    for (const char* pin : {"CarRepairMinimap", "GasStationMinimap"}) {
        OpenCard(play, pin);
        ASSERT_TRUE(play.Press("PayBusStop"));
        play.RunFor(3);
        EXPECT_FALSE(WorldMap::instance->IsFullScreen);
    }
    EXPECT_LT(DistanceTo("GasStationBusStopExit"), 3);
    EXPECT_EQ(Prefs::GetInt("Money"), 20);

    OpenCard(play, "Home");
    ASSERT_TRUE(play.Press("PayBusStop"));
    play.RunFor(1);
    EXPECT_LT(DistanceTo("GasStationBusStopExit"), 3) << "he can't pay";
    EXPECT_EQ(Prefs::GetInt("Money"), 20);
}

TEST(Map, SellsNoRideThatEndsWhereItBegan)
{
    Play play("Gameplay", SaveFor("v1", 12));
    play.RunFor(2);
    for (const char* pin : {"DealershipMinimap", "CarPaintMinimap"}) { // they share a stop
        OpenCard(play, pin);
        ASSERT_TRUE(play.Press("PayBusStop"));
        play.RunFor(1);
        EXPECT_EQ(Prefs::GetInt("Money"), 120) << pin;
        WorldMap::instance->ToggleSize();
        play.RunFor(1);
    }
}

TEST(Map, TakesNobodyWithABagInHisHand)
{
    Play play("Gameplay", SaveFor("v1", 12));
    play.RunFor(4);
    Find::First<TrashBag>()->PickUp();
    OpenCard(play, "CarRepairMinimap");
    ASSERT_TRUE(play.Press("PayBusStop"));
    play.RunFor(1);
    EXPECT_GT(DistanceTo("CarRepairBusStopExit"), 50) << "the next bin would be far off";
    EXPECT_EQ(Prefs::GetInt("Money"), 120);
}

TEST(Map, TakesHimForAnAdvertToWhereHeAskedToGo)
{
    AdvertPlay play(SaveFor("v1", 12));
    OpenCard(play, "CarRepairMinimap");
    ASSERT_TRUE(play.Press("UnlockBusStopRewarded"));
    play.RunFor(1);
    Play::Call(*Find::First<MinimapIcons>(), "OpenOptionHome");
    play.RunFor(8);
    ASSERT_TRUE(play.Press("Close"));
    play.RunFor(3);
    EXPECT_LT(DistanceTo("CarRepairBusStopExit"), 3);
    EXPECT_EQ(Prefs::GetInt("Money"), 120);
}

TEST(Map, HasACardForEachOfItsPins)
{
    Play play("Gameplay", SaveFor("v1", 12));
    play.RunFor(1);
    WorldMap::instance->ToggleSize();
    play.RunFor(1);
    int cards = 0;
    for (WorldMapIcon* pin : Find::All<WorldMapIcon>()) {
        pin->onClick.Raise();
        if (const MinimapOptions* card = Find::First<MinimapOptions>()) {
            EXPECT_EQ(Destination::Of(card->currentOption).pin, pin->Object().Name());
            card->Object().SetActive(false);
            ++cards;
        }
    }
    EXPECT_GE(cards, 15);
}

TEST(Map, OnlyGoesHomeAtNightInTheSecondEconomy)
{
    Play play("Gameplay", SaveFor("v2", 23.4f));
    play.RunFor(2);
    EXPECT_FALSE(MapFocus::Current()) << "all places are as good, also for whoever has no car";
    OpenCard(play, "CarRepairMinimap");
    ASSERT_TRUE(play.Press("Go"));
    play.RunFor(1);
    EXPECT_GT(DistanceTo("CarRepairBusStopExit"), 50);
    OpenCard(play, "Home");
    for (int press = 0; press < 2; ++press)
        Play::Call(*Find::First<TaxiCardV2>(true), "Go");
    play.RunFor(3);
    EXPECT_LT(DistanceTo("HomeBusStopExit"), 3);
    EXPECT_EQ(Prefs::GetInt("Money"), 120);
    EXPECT_EQ(Prefs::GetInt("v2c_bus") + Prefs::GetInt("v2c_taxi"), 1);
}

TEST(Map, ShowsTheWayBackToTheFirstCar)
{
    Play play("Gameplay", {{"MyGarageCars", "car2_1"}, {"GarageCarIdCounter", 1}});
    play.RunFor(2);
    const auto names = [](std::string_view place) {
        const std::vector<std::string_view>* places = MapFocus::Current();
        return places && std::ranges::find(*places, place) != places->end();
    };
    EXPECT_TRUE(names("CarRepairMinimap"));
    for (CarInfoRandomizer* car : Find::All<CarInfoRandomizer>())
        if (car->isPurchased)
            car->Object().SetPosition(Find::Object("NeighbourHoodMinimap")->Position());
    play.RunFor(1);
    EXPECT_TRUE(names("NeighbourHoodMinimap"));
}

TEST(Map, TellsThatAPlaceOpensWhileHeLooksAtIt)
{
    Play play("Gameplay", Experienced("v2", {{"JunkyardUnlocked", {}}, {"DayTime", 12 * 3600.0f}}));
    play.RunFor(2);
    OpenCard(play, "ScrapyardMinimap");
    const SceneObject& lock = *Find::First<MinimapOptions>()->LockedObj;
    EXPECT_TRUE(lock.IsActive());
    Prefs::SetInt("PlayerLevel", 3); // his workers earn experience, too
    play.RunFor(1.2f);
    EXPECT_FALSE(lock.IsActive());
}

TEST(Map, SaysThatAMarketIsClosedUntilItOpens)
{
    Play play("Gameplay", Experienced("v2", {{"DayTime", 9.9f * 3600}})); // a Tuesday
    play.RunFor(2);
    OpenCard(play, "TownMarketMinimap");
    const SceneObject& shut = *Find::First<BusCardV2>()->shut;
    EXPECT_TRUE(shut.IsActive());
    DayNightManager::Instance->time = 10.1f * 3600;
    play.RunFor(1.2f);
    EXPECT_FALSE(shut.IsActive());
}

TEST(Map, LeadsAlongTheRoadsUntilHeIsThere)
{
    Play play("Gameplay", SaveFor("v1", 12));
    play.RunFor(2);
    OpenCard(play, "CarRepairMinimap");
    ASSERT_TRUE(play.Press("BuildRoute"));
    play.RunFor(1);
    WorldMapRoute& route = *WorldMapRoute::instance;
    EXPECT_TRUE(route.HasRoute());
    EXPECT_GT(route.navigator->Length(), 150);
    HeroPlayerScript::Instance->StandAt(route.Destination() + Vec3(20, 0.3f, 30), 0);
    play.RunFor(0.5f);
    EXPECT_FALSE(route.HasRoute());
    EXPECT_FALSE(route.ClearedByPlayer());

    OpenCard(play, "CarRepairMinimap"); // which is nearer now than others end
    ASSERT_TRUE(play.Press("BuildRoute"));
    play.RunFor(0.5f);
    EXPECT_TRUE(route.HasRoute());
}

TEST(Map, OffersADriverARouteAlsoBesideABusStop)
{
    Play play("Gameplay", Experienced("v2", {{"MyGarageCars", "car3_1,"}, {"DayTime", 12 * 3600.0f}}));
    play.RunFor(2);
    const auto offersRoute = [&play] {
        OpenCard(play, "CarRepairMinimap");
        const bool isOffered = Find::First<BusCardV2>()->route->IsActive();
        WorldMap::instance->ToggleSize();
        play.RunFor(0.5f);
        return isOffered;
    };
    HeroPlayerScript::Instance->StandAt(Find::First<BusStop>()->Object().Position() + Vec3(5, 0.3f, 0), 0);
    play.RunFor(1);
    EXPECT_FALSE(offersRoute()) << "he waits for the bus";
    Play::GetInto("car3_1");
    play.RunFor(1);
    EXPECT_TRUE(offersRoute());
    EXPECT_EQ(TransportV2::ModeNow(), TransportV2::Mode::Bus) << "which counts when he takes it";
}

TEST(Map, AsksBeforeADrivenCarIsLeftBehindInTheSecondEconomy)
{
    Play play("Gameplay", Experienced("v2", {{"MyGarageCars", "car3_1,"}, {"DayTime", 12 * 3600.0f}}));
    play.RunFor(2);
    Play::GetInto("car3_1");
    play.RunFor(1);
    OpenCard(play, "CarRepairMinimap");
    for (const char* slip : {"Go", "Go"}) { // the second tap stops at the question
        play.Press(slip);
        play.RunFor(0.5f);
    }
    EXPECT_TRUE(TransportV2::DrivenCar());
    play.PressKey(Key::Escape);
    play.RunFor(0.5f);
    EXPECT_TRUE(WorldMap::instance->IsFullScreen) << "he is back at the card, where the route is offered";
    ASSERT_TRUE(play.Press("Go"));
    play.RunFor(1);
    ASSERT_TRUE(play.Press("LeaveCarAndGo"));
    play.RunFor(3);
    EXPECT_FALSE(TransportV2::DrivenCar());
    EXPECT_LT(DistanceTo("CarRepairBusStopExit"), 7);
}

TEST(Map, WritesDistances)
{
    struct Case {
        float metres;
        const char* text;
    };
    for (const Case& each :
         {Case{4, "10 M"}, Case{25, "20 M"}, Case{35, "40 M"}, Case{999.4f, "1000 M"}, Case{1240, "1.2 KM"}})
        EXPECT_EQ(WorldMapRoute::DistanceText(each.metres), each.text);
}

TEST(Map, ShowsMoreOrLessOfTheTownInTheCorner)
{
    Play play("Gameplay", SaveFor("v1", 12));
    play.RunFor(1);
    const TownMap& map = *WorldMap::instance->map;
    for (const auto& [key, metres] : {std::pair(Key::I, 60), std::pair(Key::K, 140)}) {
        for (int presses = 0; presses < 10; ++presses)
            play.PressKey(key);
        EXPECT_EQ(map.metersAcross, metres);
    }
    WorldMap::instance->ToggleSize();
    play.RunFor(0.5f);
    const float scale = map.UnitsPerMeter();
    const auto touch = [&play](int64_t finger, Touch::Phase phase, float x) {
        Input::FeedTouch(finger, phase, {x, 400});
        play.RunFor(0.05f);
    };
    touch(1, Touch::Phase::Began, 500);
    touch(2, Touch::Phase::Began, 700);
    for (const float x : {710.0f, 800.0f, 900.0f})
        touch(2, Touch::Phase::Held, x);
    EXPECT_GT(map.UnitsPerMeter(), 1.5f * scale) << "two fingers bring it nearer";
}

TEST(Map, OpensWithThePlaceThatTheTaskNames)
{
    Play play("Gameplay", SaveFor("v2", 12));
    play.RunFor(1);
    TownMap& map = *WorldMap::instance->map;
    HeroPlayerScript::Instance->StandAt({-82, 10.3f, 200}, 0);
    map.goal = Find::Object("NeighbourHoodMinimap");
    map.ShowFull();
    const Vec2 place = glm::abs(map.PositionOf(map.goal->Position())),
               half = map.Get<Rectangle>()->Size() * 0.5f;
    EXPECT_LT(place.x, half.x);
    EXPECT_LT(place.y, half.y);
}

TEST(Map, OpensAtABusStopOnceAVisit)
{
    Play play("Gameplay", SaveFor("v1", 12));
    play.RunFor(2);
    HeroPlayerScript::Instance->StandAt({-91 + 1.1f, 10.3f, 158.2f}, 180); // just inside its ring
    ASSERT_TRUE(play.WaitUntil([] { return WorldMap::instance->IsFullScreen; }, 2));
    play.PressKey(Key::Escape);
    play.RunFor(2);
    EXPECT_FALSE(WorldMap::instance->IsFullScreen);
    play.PressKey(Key::M);
    EXPECT_TRUE(WorldMap::instance->IsFullScreen);
    play.RunFor(0.5f);
    play.PressKey(Key::M);
    EXPECT_FALSE(WorldMap::instance->IsFullScreen);

    OpenCard(play, "GasStationMinimap"); // and once more when he has come back by another way
    ASSERT_TRUE(play.Press("PayBusStop"));
    play.RunFor(3);
    HeroPlayerScript::Instance->StandAt({-91, 10.3f, 154}, 0);
    play.HoldStick({0, 1});
    play.RunFor(2);
    EXPECT_FALSE(WorldMap::instance->IsFullScreen) << "he only walked through it";
    play.HoldStick({0, 0});
    HeroPlayerScript::Instance->StandAt({-91, 10.3f, 158.2f}, 180);
    EXPECT_TRUE(play.WaitUntil([] { return WorldMap::instance->IsFullScreen; }, 2));
}

TEST(Map, BringsTheCarAlongInTheFirstEconomy)
{
    Play::Save save = SaveFor("v1", 12);
    save.insert(save.end(), {{"MyGarageCars", "car3_1,car5_2,"}, {"GarageCarIdCounter", 2}});
    Play play("Gameplay", save);
    CarLoader::LoadSync("car3_1");
    CarLoader::LoadSync("car5_2");
    ASSERT_TRUE(
        play.WaitUntil([] { return ShowroomParkingSpots::instance->GetOwnedCars().size() == 2; }, 10));
    play.RunFor(1);
    SceneObject& car = *ShowroomParkingSpots::instance->GetOwnedCars().at(0);
    SceneObject& other = *ShowroomParkingSpots::instance->GetOwnedCars().at(1);
    const SceneObject& stop = *Find::Object("CarRepairBusStopExit");
    CarSafety::SetDown(other, stop);
    GameCanvas::Instance->CurrentSelectedCar = &car;
    GameCanvas::Instance->EnterCar();
    play.RunFor(2);
    car.Get<Body>()->SetVelocity(car.Forward() * 12.0f);
    OpenCard(play, "CarRepairMinimap");
    EXPECT_LT(glm::length(car.Get<Body>()->Velocity()), 8) << "it brakes while he reads the map";
    ASSERT_TRUE(play.Press("PayBusStop"));
    play.RunFor(3);
    EXPECT_LT(glm::distance(car.Position(), stop.Position()), 20);
    EXPECT_GT(glm::distance(car.Position(), other.Position()), 3);
    EXPECT_LT(glm::length(car.Get<Body>()->Velocity()), 0.5f);

    GameCanvas::Instance->ExitCar();
    HeroPlayerScript::Instance->StandAt(Find::Object("GasStationBusStopExit")->Position(), 0);
    OpenCard(play, "CarRepairMinimap");
    ASSERT_TRUE(play.Press("PayBusStop"));
    play.RunFor(3);
    const Vec3 feet = HeroPlayerScript::Instance->Object().Position();
    EXPECT_LT(glm::distance(feet, stop.Position()), 6);
    EXPECT_LT(feet.y, stop.Position().y + 0.3f) << "on a car that stands there";
}
