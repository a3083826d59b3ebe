// The bus or a taxi takes the player to every place of the map, on foot and with his car.
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/prefs/Prefs.h"
#include "hud/GameCanvas.h"
#include "minigames/road/DangersDetector.h"
#include "packages/vehicle/CarController.h"
#include "play/Experienced.h"
#include "player/CameraScript.h"
#include "player/HeroPlayerScript.h"
#include "state/Ground.h"
#include "state/cars/CarLoader.h"
#include "town/WorldMap.h"
#include "town/WorldMapIcon.h"
#include "town/WorldMapIconView.h"
#include "trading/ShowroomParkingSpots.h"

#include <gtest/gtest.h>

#include <array>

using namespace Hearthforge;

namespace {

struct Way {
    const char* economy;
    bool byCar;
    float hour;
};

class Travel : public testing::TestWithParam<Way> {};
INSTANTIATE_TEST_SUITE_P(Ways, Travel,
                         testing::Values(Way{"v1", false, 12}, Way{"v1", false, 23.5f}, Way{"v1", true, 12},
                                         Way{"v1", true, 23.5f}, Way{"v2", false, 12}, Way{"v2", true, 12}),
                         [](const auto& way) {
                             return way.param.economy + std::string(way.param.byCar ? "ByCar" : "OnFoot") +
                                    (way.param.hour > 20 ? "ByNight" : "");
                         });

std::string TriggersAround(const SceneObject& who)
{
    std::array<Collider*, 32> found;
    const size_t count = Physics::OverlapSphere(who.Position() + Space::Up, 0.35f, found,
                                                {.layers = Layers::All, .triggers = Triggers::Only});
    std::string names;
    for (size_t i = 0; i < count; ++i)
        if (!found[i]->Object().IsBelow(who) && !found[i]->Get<DangersDetector>()) // it goes with his car
            names += found[i]->Object().Path() + " ";
    return names;
}

float DegreesOff(const SceneObject& eyes, const Vec3& goal)
{
    const Vec3 look = eyes.Forward(), way = goal - eyes.Position();
    return Space::AngleBetween(Vec3(look.x, 0, look.z), Vec3(way.x, 0, way.z));
}

}

TEST_P(Travel, LeadsToEveryPlace)
{
    const auto& [economy, byCar, hour] = GetParam();
    const bool isFree = economy == std::string_view("v2");
    Play play("Gameplay", Experienced(economy, {{"AuctionUnlocked", 1},
                                                {"Money", isFree ? 0 : 90000},
                                                {"Day", 7},
                                                {"DayTime", hour * 3600},
                                                {"MyGarageCars", "car3_1,"},
                                                {"GarageCarIdCounter", 1}}));
    CarLoader::LoadSync("car3_1");
    const ShowroomParkingSpots& showroom = *ShowroomParkingSpots::instance;
    ASSERT_TRUE(play.WaitUntil([&] { return !showroom.GetOwnedCars().empty(); }, 10));
    play.RunFor(2);
    const std::vector<WorldMapIcon*> places = Find::All<WorldMapIcon>();
    ASSERT_GE(places.size(), 15u);
    for (const WorldMapIcon* place : places) {
        SCOPED_TRACE(place->Object().Name());
        const int32_t purse = Prefs::GetInt("Money");
        if (byCar && !CarController::ActivePlayerCar) {
            GameCanvas::Instance->CurrentSelectedCar = showroom.GetOwnedCars()[0];
            GameCanvas::Instance->EnterCar();
            play.RunFor(1);
        }
        WorldMap::instance->ToggleSize();
        play.RunFor(1);
        place->View->Tap();
        play.RunFor(0.5f);
        ASSERT_TRUE(play.Press(economy == std::string_view("v1") ? "PayBusStop" : "Go"));
        play.RunFor(0.5f);
        play.Press("LeaveCarAndGo"); // where he is asked
        play.RunFor(3);
        const CarController* car = CarController::ActivePlayerCar.Get();
        EXPECT_EQ(bool(car), byCar && economy == std::string_view("v1"));
        const SceneObject& who = car ? car->Object() : HeroPlayerScript::Instance->Object();
        EXPECT_LT(glm::distance(who.Position(), place->Object().Position()), 90);
        if (WorldMap::instance->IsFullScreen) { // the last ride led as near
            EXPECT_EQ(Prefs::GetInt("Money"), purse);
            WorldMap::instance->ToggleSize();
            play.RunFor(1);
            continue;
        }
        EXPECT_EQ(TriggersAround(who), "");
        EXPECT_LT(DegreesOff(car ? who : CameraScript::Instance->Object(), place->Object().Position()),
                  car ? 95 : 60);
        const auto ground = Ground::Below(who.Position() + Space::Up, 5);
        EXPECT_TRUE(ground && who.Position().y - ground->y < 0.7f);
    }
}
