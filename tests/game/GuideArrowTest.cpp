// The green arrow that shows where to go: as a bird flies for whoever walks, along the road for whoever
// drives.
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/nav/Navigation.h"
#include "engine/nav/WayOnFoot.h"
#include "engine/physics/Body.h"
#include "engine/render/Camera.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rectangle.h"
#include "hud/GameCanvas.h"
#include "meta/TutorialMarkV2.h"
#include "packages/vehicle/CarController.h"
#include "play/Play.h"
#include "player/HeroPlayerScript.h"
#include "player/TargetPointer.h"
#include "player/items/ItemScript.h"
#include "state/cars/CarInfoRandomizer.h"
#include "town/WorldMapRoute.h"
#include "trading/ShowroomParkingSpots.h"
#include "world/DayNightManager.h"
#include "world/DealershipDoor.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace Hearthforge;

namespace {

class GuideArrow : public testing::Test {
protected:
    Play play{
        "Gameplay",
        {{"EconomyVariant", "v2"}, {"Money", 9000}, {"MyGarageCars", "car2_1"}, {"GarageCarIdCounter", 1}}};
    WorldMapRoute& route = *WorldMapRoute::instance;
    SceneObject* arrow = Find::Object("GuideArrowV2")->FindChild("Arrow");

    // Degrees between where the arrow points and the way from `here` to `there`.
    float Error(const Vec3& here, const Vec3& there) const
    {
        return std::abs(
            Space::DeltaAngle(Space::YawTowards(arrow->Forward()), Space::YawTowards(there - here)));
    }
    static std::string Text() { return Find::Object("GuideArrowDistanceV2")->Get<Label>()->Text(); }
};

}

TEST_F(GuideArrow, LeadsWhoeverWalksRoundTheHouses)
{
    play.RunFor(1);
    EXPECT_FALSE(arrow->IsActive());
    const Vec3 here = HeroPlayerScript::Instance->Object().Position(), there = here + Vec3(-120, 0, 50);
    const std::optional<Vec3> turn = Navigation::FirstTurn(here, there);
    ASSERT_TRUE(turn) << "a house is in between";
    route.SetRoute(there, "");
    for (const Vec3& seen : {there, here - (there - here)}) {
        play.LookAt(seen);
        play.RunFor(2);
        ASSERT_TRUE(arrow->IsActive());
        EXPECT_LT(Error(here, *turn), 10);
    }
    EXPECT_EQ(Text(), "130 M");
    route.ClearRoute();
    play.RunFor(1);
    EXPECT_FALSE(arrow->IsActive());
}

TEST_F(GuideArrow, FollowsTheRoadForWhoeverDrives)
{
    play.RunFor(2);
    GameCanvas& hud = *GameCanvas::Instance;
    for (CarInfoRandomizer* car : Find::All<CarInfoRandomizer>())
        if (car->isPurchased)
            hud.CurrentSelectedCar = &car->Object();
    hud.EnterCar();
    SceneObject& car = CarController::ActivePlayerCar->Object();
    car.Get<Body>()->SetKinematic(true);
    route.SetRoute({99, 10.2f, 117}, "");
    play.RunFor(0.5f);
    const std::vector<Vec3> way = route.Way();
    ASSERT_GT(way.size(), 20u);
    std::vector<std::string> texts;
    for (size_t i = 0; i + 12 < way.size(); i += way.size() / 5) {
        size_t ahead = i;
        for (float length = 0; length < 30 && ahead + 1 < way.size(); ++ahead)
            length += glm::distance(way[ahead], way[ahead + 1]);
        car.SetPosition(way[i] + Vec3(0, 0.6f, 0));
        car.SetRotation(Space::LookAlong(way[ahead] - way[i]));
        play.RunFor(2);
        EXPECT_LT(Error(way[i], way[ahead]), 12) << "at corner " << i;
        texts.push_back(Text());
    }
    EXPECT_TRUE(std::ranges::is_sorted(texts, std::greater(),
                                       [](const std::string& text) { return std::stoi(text); }));
}

// What is near glows, which only helps whoever looks there.
TEST(FirstSteps, HaveAnArrowToWhatIsBehindHisBack)
{
    Play play("Gameplay", {{"EconomyVariant", "v2"}, {"v2_tut_step", 2}, {"Money", 36000}});
    play.RunFor(3);
    const SceneObject& arrow = *Find::Object("GuideArrowV2")->FindChild("Arrow");
    const Vec3 door = TutorialMarkV2::Current()->Position(), feet = door - Vec3(0, 0, 5);
    HeroPlayerScript::Instance->StandAt(feet, 0);
    for (const bool looksAway : {true, false}) {
        play.LookAt(looksAway ? feet - Vec3(0, 0, 9) : door);
        play.RunFor(1);
        EXPECT_EQ(arrow.IsActive(), looksAway);
    }
}

// It glows through the window then, and looking at it would lead him into the wall.
TEST(FirstSteps, HaveAnArrowToWhatIsBehindAWall)
{
    Play play("Gameplay", {{"EconomyVariant", "v2"}, {"v2_tut_step", 8}, {"Money", 36000}});
    play.RunFor(1);
    const Vec3 bed = ItemScript::FirstOf(ItemType::Bed)->Position();
    const SceneObject& arrow = *Find::Object("GuideArrowV2")->FindChild("Arrow");
    HeroPlayerScript::Instance->StandAt(bed + Vec3(4, 0, 4), 0);
    play.RunFor(2);
    play.LookAt(bed);
    play.RunFor(1);
    ASSERT_EQ(TutorialMarkV2::Current(), ItemScript::FirstOf(ItemType::Bed));
    EXPECT_TRUE(arrow.IsActive()) << "outside";
    HeroPlayerScript::Instance->StandAt(*Navigation::NearestPoint(bed, 4), 0);
    play.LookAt(bed);
    play.RunFor(1);
    EXPECT_FALSE(arrow.IsActive()) << "in front of it";
}

// Close to it, too: there his eyes are nearer to the caravan's floor than to the ground that he stands on.
TEST(FirstSteps, LeadWhoeverLeansOnHisCaravanRoundToItsDoor)
{
    Play play("Gameplay", {{"CarsSold", 1}});
    play.RunFor(1);
    const SceneObject& arrow = TargetPointer::Instance->arrow->Object();
    const SceneObject& bed = *ItemScript::FirstOf(ItemType::Bed);
    DayNightManager::Instance->time = 21 * 3600;
    HeroPlayerScript::Instance->StandAt(bed.Position() + Vec3(-4, 0, 0), 0);
    play.RunFor(1);
    play.LookAt(bed.Position());
    play.HoldStick({0, 1});
    play.RunFor(3);
    play.HoldStick({0, 0});
    play.RunFor(1);
    ASSERT_EQ(TargetPointer::Instance->PointedTarget, &bed);
    const Vec3 way = HeroPlayerScript::Instance->Object().Position() - bed.Position();
    EXPECT_LT(glm::length(Vec2(way.x, way.z)), 2.5f);
    EXPECT_TRUE(arrow.IsActive());
}

// At its head the ground outside is nearer than the caravan's floor.
TEST(FirstSteps, SendNobodyOutWhoStandsBesideHisBed)
{
    Play play("Gameplay", {{"CarsSold", 1}});
    play.RunFor(1);
    const Vec3 bed = ItemScript::FirstOf(ItemType::Bed)->Position();
    for (const Vec3& place : {Vec3(0.9f, 0, 0.6f), Vec3(1.1f, 0, 0.6f), Vec3(1.2f, 0, -0.9f)}) {
        const auto turn = Navigation::FirstTurn(bed + place, bed);
        EXPECT_TRUE(!turn || turn->x - bed.x < 1.5f) << place.x << " " << place.z;
    }
}

// Close to the desk there is no ground to walk on, so the way to it begins with a step back.
TEST(FirstSteps, LeadNobodyAwayFromTheLaptopBeforeHim)
{
    Play play("Gameplay", {{"EconomyVariant", "v2"},
                           {"v2_tut_step", 5},
                           {"Money", 9000},
                           {"MyGarageCars", "car2_1"},
                           {"GarageCarIdCounter", 1}});
    play.RunFor(2);
    ShowroomParkingSpots::instance->DealershipOpen = true;
    SceneObject& laptop = *ItemScript::FirstOf(ItemType::Computer);
    const SceneObject& arrow = *Find::Object("GuideArrowV2")->FindChild("Arrow");
    for (const auto& [x, z] : {Vec2(0.75f, -0.5f), {1, -0.75f}, {1.25f, -0.75f}, {1.5f, -1}, {1.25f, 0}}) {
        HeroPlayerScript::Instance->StandAt(laptop.Position() + Vec3(x, -0.7f, z), 0);
        play.LookAt(laptop.Position());
        play.RunFor(1);
        ASSERT_EQ(TutorialMarkV2::Current(), &laptop);
        EXPECT_FALSE(arrow.IsActive()) << x << " " << z;
        TargetPointer::Instance->PointedTarget = &laptop; // as for an errand
        play.RunFor(0.1f);
        EXPECT_FALSE(TargetPointer::Instance->arrow->Object().IsActive()) << x << " " << z;
    }
}

TEST(TargetArrow, CanBeBlindToWhatIsBehindHim)
{
    Play play("Gameplay", {{"CarsSold", 1}});
    play.RunFor(1);
    TargetPointer& pointer = *TargetPointer::Instance;
    SceneObject& door = *DealershipDoor::Instance->DoorMesh;
    const Vec3 feet = door.Position() + Vec3(15, 0, -8);
    HeroPlayerScript::Instance->StandAt(feet, 0);
    for (const auto& [blindSpot, looksAway, isShown] :
         {std::tuple(0.0f, true, true), {0.5f, true, false}, {0.5f, false, true}}) {
        pointer.blindSpot = blindSpot;
        play.LookAt(looksAway ? feet + feet - door.Position() : door.Position());
        pointer.PointedTarget = &door;
        play.RunFor(0.1f);
        EXPECT_EQ(pointer.arrow->Object().IsActive(), isShown) << blindSpot << looksAway;
    }
}

// He looks, walks a little, and looks again: past a wall beside the door, and under the washing line. In long
// steps he could overshoot the door.
TEST(FirstSteps, BringWhoeverFollowsTheArrowToHisBed)
{
    Play play("Gameplay", {{"CarsSold", 1}});
    play.RunFor(1);
    const Vec3 bed = ItemScript::FirstOf(ItemType::Bed)->Position();
    constexpr float Short = 0.25f, Long = 0.8f; // seconds
    for (const auto& [from, step] : {std::pair(Vec3(7.5f, 0, 2.7f), Short),
                                     {Vec3(1.4f, 0, 7.9f), Short},
                                     {Vec3(-7.5f, 0, 2.7f), Short},
                                     {Vec3(0, 0, 5), Long},
                                     {Vec3(2.9f, 0, 0.6f), Long}}) {
        HeroPlayerScript::Instance->StandAt(bed + from, 0);
        play.RunFor(0.3f);
        const SceneObject& he = HeroPlayerScript::Instance->Object();
        const auto isThere = [&] {
            return !Navigation::FirstTurn(he.Position(), bed) && he.Position().y > bed.y - 0.05f &&
                   glm::distance(he.Position(), bed) < 2.2f;
        };
        for (int looks = 0; looks < 30 && !isThere(); ++looks) {
            const Vec3 ahead = Navigation::FirstTurn(he.Position(), bed).value_or(bed);
            play.LookAt({ahead.x, he.Position().y + 1.6f, ahead.z});
            play.HoldStick({0, 1});
            play.RunFor(step);
            play.HoldStick({0, 0});
            play.RunFor(0.1f);
        }
        EXPECT_TRUE(isThere()) << from.x << " " << from.z;
    }
}

// From before the open door a straight line to it ends at the wall beside the door.
TEST(FirstSteps, LeadInByTheOpenDoor)
{
    Play play("Gameplay", {{"CarsSold", 1}});
    play.RunFor(1);
    const Vec3 bed = ItemScript::FirstOf(ItemType::Bed)->Position();
    const Vec3 before = Navigation::NearestPoint(bed + Vec3(3.5f, 0, -1.5f), 1).value();
    const auto inside = Navigation::FirstTurn(before, bed);
    ASSERT_TRUE(inside);
    EXPECT_GT(inside->y, bed.y - 0.1f) << "on the caravan's floor";
    EXPECT_FALSE(Navigation::FirstTurn(*inside, bed)) << "beside his bed";
}

// A sign, a bag, a street lamp and where the ground is cut turned him aside one look, and back the next.
TEST(FirstSteps, LeadStraightAcrossOpenGround)
{
    Play play("Gameplay", {{"CarsSold", 1}});
    play.RunFor(1);
    const Vec3 door = DealershipDoor::Instance->DoorMesh->Position(), firstSeller(34, 10.2f, -88.5f);
    for (const auto& [goal, away] : {std::pair(door, Vec3(-32, 0, -27)),
                                     {door, Vec3(-30, 0, -22)},
                                     {door, Vec3(15, 0, -8)},
                                     {firstSeller, Vec3(-8, 0, 17.5f)}})
        for (float part = 1; part > 0.5f; part -= 0.05f) {
            const Vec3 here = *Navigation::NearestPoint(goal + away * part, 2);
            const Vec3 ahead = Navigation::FirstTurn(here, goal).value_or(goal);
            EXPECT_LT(
                std::abs(Space::DeltaAngle(Space::YawTowards(ahead - here), Space::YawTowards(goal - here))),
                15)
                << here.x - goal.x << " " << here.z - goal.z;
        }
}

// A long one cuts more of the ground than a turn there may be away from it.
TEST(FirstSteps, SendNobodyAwayFromTheCarBesideHim)
{
    Play play("Gameplay", {{"EconomyVariant", "v2"}, {"CarsSold", 1}, {"MyGarageCars", "car28_1,"}});
    play.RunFor(2);
    const SceneObject& car = *ShowroomParkingSpots::instance->GetOwnedCars().at(0);
    for (const float aside : {-1.6f, -1.3f, 1.3f, 1.6f, 2.2f})
        for (float along = -2.5f; along <= 2.5f; along += 0.25f)
            EXPECT_FALSE(WayOnFoot().FirstTurn(car.PointToWorld({aside, -0.5f, along}), car.Position(), &car))
                << aside << " " << along;
}

// The ground nearest to its middle may be on its far side.
TEST(FirstSteps, LeadStraightToTheNearSideOfACar)
{
    Play play("Gameplay", {{"CarsSold", 1}, {"MyGarageCars", "car2_1,car3_1,"}});
    play.RunFor(3);
    const SceneObject& car = *ShowroomParkingSpots::instance->GetOwnedCars().at(1);
    for (float aside = 0; aside <= 3; aside += 0.5f)
        for (const float behind : {4.0f, 4.5f, 5.0f}) {
            const Vec3 from = car.Position() + Vec3(aside, -0.5f, behind);
            EXPECT_FALSE(WayOnFoot().FirstTurn(from, car.Position(), &car)) << aside << " " << behind;
        }
    const Vec3 behindTheOther = car.Position() + Vec3(6, -0.5f, 0);
    EXPECT_TRUE(WayOnFoot().FirstTurn(behindTheOther, car.Position(), &car));
}

// The ground ends before each thing: the arrow hung aside of the wash's terminal, two metres from it.
TEST(FirstSteps, LeadStraightToWhatIsJustBeforeHim)
{
    Play play("Gameplay", {{"EconomyVariant", "v2"}, {"CarsSold", 1}});
    play.RunFor(2);
    for (const auto& [thing, from] :
         {std::pair("Machine", Vec3(45.8f, 10.2f, 80.3f)), std::pair("Board", Vec3(-24.8f, 10.2f, 142.9f))}) {
        const std::vector<ItemScript*> all = Find::All<ItemScript>();
        const auto found = std::ranges::find_if(all, [thing, from](const ItemScript* each) {
            return each->Object().Name() == thing && glm::distance(each->Object().Position(), from) < 6;
        });
        ASSERT_NE(found, all.end()) << thing;
        EXPECT_FALSE(WayOnFoot().FirstTurn(from, (*found)->Object().Position(), &(*found)->Object()))
            << thing;
    }
}
