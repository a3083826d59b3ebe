// People find their way, go round parked cars, and arrive even where they can't quite get to.
#include "engine/nav/Navigation.h"
#include "engine/core/Loop.h"
#include "engine/core/Members.h"
#include "engine/nav/NavAgent.h"
#include "engine/nav/NavData.h"
#include "engine/nav/NavIslands.h"
#include "engine/nav/NavObstacle.h"
#include "engine/nav/NavPiece.h"
#include "engine/render/Mesh.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdio>
#include <unistd.h>

namespace {

// Bakes small grounds out of boxes, puts people and parked cars on them, and checks where they end
// up, where the ground has holes and which corner comes first on a way. Blocks go into a
// NavGeometry, NavData::Bake makes walkable ground of it, and Navigation::Open turns that into the
// one ground which the static queries and the agents share, so it comes before any agent or car is
// created. Changes of the ground take effect either over frames run with Loop::RunFrame or at once
// through Navigation::FinishChanges.
void AddBlock(NavGeometry& geometry, const Vec3& min, const Vec3& max, NavArea area = NavArea::Path)
{
    const Vec3 corners[] = {{min.x, min.y, min.z}, {max.x, min.y, min.z}, {max.x, min.y, max.z},
                            {min.x, min.y, max.z}, {min.x, max.y, min.z}, {max.x, max.y, min.z},
                            {max.x, max.y, max.z}, {min.x, max.y, max.z}};
    // Ten triangles: the top and the four sides, without a bottom. They are wound so that the
    // normals point outwards; the first, 4 7 6, runs along +z and then +x, which gives a normal
    // straight up.
    const uint32_t indices[] = {4, 7, 6, 4, 6, 5, 0, 4, 5, 0, 5, 1, 1, 5, 6,
                                1, 6, 2, 2, 6, 7, 2, 7, 3, 3, 7, 4, 3, 4, 0};
    geometry.Add(corners, indices, Mat4(1), area);
}

// A yard of 40 by 40 metres, cut in two by a wall with one gap at x = 15, and places nobody can get to.
NavData MakeYard()
{
    NavGeometry geometry;
    AddBlock(geometry, {-20, -1, -20}, {20, 0, 20});
    AddBlock(geometry, {-20, 0, 9.5f}, {14, 2, 10.5f});
    AddBlock(geometry, {16, 0, 9.5f}, {20, 2, 10.5f});
    AddBlock(geometry, {30, -1, -5}, {40, 0, 5});
    // A court without a gate, behind thin walls.
    AddBlock(geometry, {-16, 0, -16}, {-10, 2, -15.9f});
    AddBlock(geometry, {-16, 0, -10.1f}, {-10, 2, -10});
    AddBlock(geometry, {-16, 0, -16}, {-15.9f, 2, -10});
    AddBlock(geometry, {-10.1f, 0, -16}, {-10, 2, -10});
    return NavData::Bake(geometry);
}

NavAgent* MakeAgent(const Vec3& position)
{
    SceneObject* person = SceneObject::Create("person");
    person->SetPosition(position);
    return person->Add<NavAgent>();
}

SceneObject* ParkCar(const Vec3& position)
{
    SceneObject* car = SceneObject::Create("car");
    car->SetPosition(position);
    car->Add<NavObstacle>()->size = {1.8f, 1.5f, 4.2f};
    // Refresh comes after the size is set and FinishChanges after that, so the hole fits this size
    // and is there on return. One test asks for the ground right afterwards, without a frame in
    // between.
    car->Get<NavObstacle>()->Refresh();
    Navigation::FinishChanges();
    return car;
}

// Seconds until it has arrived; it may never be nearer to the car's middle than its side.
float Walk(NavAgent* agent, const Vec3& target, const SceneObject* car = nullptr)
{
    EXPECT_TRUE(agent->SetDestination(target));
    for (float time = 0; time < 60; time += 0.05f) {
        Loop::RunFrame(0.05);
        if (car) {
            // In the car's own space the check holds for a turned car too. Its half size is 0.9 by
            // 2.1 m, and 0.15 m are added on each side.
            const Vec3 local = car->PointToLocal(agent->Object().Position());
            EXPECT_FALSE(std::abs(local.x) < 1.05f && std::abs(local.z) < 2.25f)
                << "inside the car at " << time;
        }
        if (agent->HasArrived())
            return time;
    }
    // Time ran out. Callers that compare the result with a lower limit, such as 40, fail on this
    // value.
    return 60;
}

}

TEST(Navigation, AgentsArriveWhereTheirWayEnds)
{
    Navigation::Open(MakeYard());
    SceneObject* car = ParkCar({0, 0, 0});

    // The end can differ from the target, since some targets can't be reached, and near is how far
    // from that end he may stop. For the car's middle, 3.2 m leaves 1.1 m beyond the bumper, which
    // is 2.1 m from the middle.
    struct Case {
        const char* what;
        Vec3 from, to;
        Vec3 end;
        float near;
    };
    const Case cases[] = {
        {"across the yard, round a car", {0, 0, -8}, {0, 0, 8}, {0, 0, 8}, 0.3f},
        {"through the gap in the wall", {0, 0, 5}, {0, 0, 15}, {0, 0, 15}, 0.3f},
        {"to a car's middle: beside it", {5, 0, -8}, {0, 0, 0}, {0, 0, 0}, 3.2f},
        {"to a car at whose other side is a closed court",
         {5, 0, -13},
         {-10.4f, 0, -13},
         {-9.6f, 0, -13},
         0.5f},
        {"to the island: to the yard's edge", {5, 0, -8}, {35, 0, 0}, {19.5f, 0, 0}, 1.5f},
    };
    for (const Case& each : cases) {
        NavAgent* agent = MakeAgent(each.from);
        const float seconds = Walk(agent, each.to, car);
        EXPECT_LT(seconds, 40) << each.what;
        EXPECT_LT(glm::distance(agent->Object().Position(), each.end), each.near) << each.what;
        Loop::RunFrame(0.05);
        EXPECT_LT(glm::length(agent->Velocity()), 1) << each.what;
        agent->Object().Destroy();
    }
}

TEST(Navigation, TellsWhereToTurnFirst)
{
    Navigation::Open(MakeYard());
    const auto gap = Navigation::FirstTurn({0, 0, 5}, {0, 0, 15});
    ASSERT_TRUE(gap);
    // The wall's corner is at (14, 9.5). A person's middle can't touch it, so the turn is expected
    // about half a metre off along both axes.
    EXPECT_LT(glm::distance(*gap, Vec3(14.5f, 0, 9)), 1);
    const auto beyond = Navigation::FirstTurn(*gap, {0, 0, 15});
    ASSERT_TRUE(beyond) << "there he has to turn again";
    EXPECT_GT(beyond->z, 10);
    EXPECT_FALSE(Navigation::FirstTurn({0, 0, -8}, {0, 0, 8})) << "nothing is in his way";
    // The starts run from before the wall right through it. A turn may lie 0.5 m higher or lower
    // than the start, so one on top of the wall, at 2 m, fails; no turn at all is accepted.
    for (float z = 9; z < 11; z += 0.05f) // on a step, close to a wall
        if (const auto turn = Navigation::FirstTurn({0, 0.3f, z}, {5, 0, 8.5f}))
            EXPECT_NEAR(turn->y, 0.3f, 0.5f) << z;
}

TEST(Navigation, NobodyIsPutWhereNobodyCanGetTo)
{
    NavData yard = MakeYard();
    // This works on the baked data in place, so it comes before the data is moved into Navigation.
    RemoveIslands(yard);
    Navigation::Open(std::move(yard));
    EXPECT_TRUE(Navigation::IsOnMesh({0, 0, -8}));
    EXPECT_TRUE(Navigation::IsOnMesh({0, 0, 15})) << "behind the wall's gap";
    EXPECT_TRUE(Navigation::IsOnMesh({-17, 0, -13})) << "beside the closed court";
    // The court's walls are 2.9 m from its middle and the island's edges 5 m from its own, so
    // radii of 1 and 3 m can't reach other ground. An answer could only come from the closed-off
    // ground itself.
    EXPECT_FALSE(Navigation::NearestPoint({-13, 0, -13}, 1)) << "in the closed court";
    EXPECT_FALSE(Navigation::NearestPoint({35, 0, 0}, 3)) << "on the island";
}

TEST(Navigation, TwoWhoMeetInANarrowGapGetPast)
{
    Navigation::Open(MakeYard());
    // The cars' sides face each other at x = -0.7 and 0.7, which leaves 1.4 m between them, and
    // the two people walk towards each other along the middle of it.
    ParkCar({-1.6f, 0, 0});
    ParkCar({1.6f, 0, 0});
    NavAgent* one = MakeAgent({0, 0, -5});
    NavAgent* other = MakeAgent({0, 0, 5});
    one->SetDestination({0, 0, 5});
    other->SetDestination({0, 0, -5});
    float seconds = 0;
    for (; seconds < 30 && !(one->HasArrived() && other->HasArrived()); seconds += 0.05f)
        Loop::RunFrame(0.05);
    EXPECT_LT(seconds, 20);
    EXPECT_GT(one->Object().Position().z, 4);
    EXPECT_LT(other->Object().Position().z, -4);
}

TEST(Navigation, PeopleKeepOffTheRoadWhereTheyCan)
{
    NavGeometry geometry; // a road between two pavements, and the near one has a bulge to walk round
    AddBlock(geometry, {-20, -1, -3}, {20, 0, 3}, NavArea::Road);
    AddBlock(geometry, {-20, -1, 3}, {20, 0.1f, 6});
    AddBlock(geometry, {-3, -1, 6}, {3, 0.1f, 12});
    AddBlock(geometry, {-20, -1, 12}, {20, 0.1f, 14});
    // This block fills the near pavement's whole width, z from 3 to 6, and 2 m of the bulge. What
    // is left is a short way over the road or a longer one through the bulge, between z = 8 and
    // 12.
    AddBlock(geometry, {-1, 0, 3}, {1, 2, 8});
    Navigation::Open(NavData::Bake(geometry));
    NavAgent* agent = MakeAgent({-15, 0.1f, 4.5f});
    agent->SetDestination({15, 0.1f, 4.5f});
    float lowest = 9;
    for (float time = 0; time < 60 && !agent->HasArrived(); time += 0.05f) {
        Loop::RunFrame(0.05);
        lowest = std::min(lowest, agent->Object().Position().z);
    }
    EXPECT_TRUE(agent->HasArrived());
    EXPECT_GT(lowest, 3);
}

// A way of more polygons than the crowd can hold, asked for each frame as by somebody who follows.
TEST(Navigation, ALongWayIsWalkedToItsEnd)
{
    NavGeometry geometry;
    AddBlock(geometry, {-100, -1, -50}, {100, 0, 50});
    for (int fence = -4; fence <= 4; ++fence) {
        // Odd fences leave 5 m open at the left end and even ones at the right, so the way runs to
        // and fro. For negative odd numbers fence % 2 is -1, which still counts as true.
        const float z = float(fence) * 10, left = fence % 2 ? -95 : -100, right = fence % 2 ? 100 : 95;
        AddBlock(geometry, {left, 0, z - 0.1f}, {right, 2, z + 0.1f});
    }
    Navigation::Open(NavData::Bake(geometry));
    NavAgent* agent = MakeAgent({-98, 0, -48});
    agent->speed = 30;
    agent->acceleration = 200;
    float seconds = 0;
    do {
        ASSERT_TRUE(agent->SetDestination({-98, 0, 48}));
        Loop::RunFrame(0.02);
        seconds += 0.02f;
    } while (seconds < 120 && !agent->HasArrived());
    EXPECT_LT(glm::distance(agent->Object().Position(), Vec3(-98, 0, 48)), 0.5f);
    // Ten lanes of about 195 m make nearly 2 km, some 64 seconds at 30 m/s. Straight through the
    // fences it would be 96 m, hardly more than 3 seconds.
    EXPECT_GT(seconds, 40) << "it went through the fences";
}

TEST(Navigation, WhoeverLeftTheGroundComesBackAndALateComerFindsRoom)
{
    Navigation::Open(MakeYard());
    std::vector<NavAgent*> people;
    for (int i = 0; i < 200; ++i)
        people.push_back(MakeAgent({float(i % 20) * 1.5f - 15, 0, float(i / 20) * 1.2f - 5}));
    EXPECT_TRUE(std::ranges::all_of(people, &NavAgent::IsOnMesh));

    people[0]->isLed = true;
    people[0]->Object().SetPosition({0, 20, 0});
    for (int i = 0; i < 10; ++i)
        Loop::RunFrame(0.05);
    EXPECT_FALSE(people[0]->IsOnMesh());
    people[0]->Object().SetPosition({0, 0, -10});
    for (int i = 0; i < 10; ++i)
        Loop::RunFrame(0.05);
    EXPECT_TRUE(people[0]->IsOnMesh());
    for (NavAgent* person : people)
        person->Object().Destroy();
}

TEST(Navigation, AParkedCarCutsTheGroundAndFreesItAgain)
{
    Navigation::Open(MakeYard());
    const Vec3 place(5, 0, 0);
    EXPECT_TRUE(Navigation::IsOnMesh(place));
    SceneObject* car = ParkCar(place);
    EXPECT_FALSE(Navigation::IsOnMesh(place));
    EXPECT_FALSE(Navigation::IsOnMesh({5, 0, 2.3f})); // a person would stand in its bumper
    const auto nearest = Navigation::NearestPoint(place, 3);
    ASSERT_TRUE(nearest);
    // Either side is equally near, hence the absolute value. The hole is wider than the car: 0.9 m
    // of half width and about 0.35 m of room for a person make 1.25.
    EXPECT_NEAR(std::abs(nearest->x - 5), 1.25f, 0.3f);

    car->SetPosition({-10, 0, 0});
    for (int i = 0; i < 40; ++i)
        Loop::RunFrame(0.05);
    EXPECT_TRUE(Navigation::IsOnMesh(place));
    EXPECT_FALSE(Navigation::IsOnMesh({-10, 0, 0}));
    car->Destroy();
    Navigation::FinishChanges();
    EXPECT_TRUE(Navigation::IsOnMesh({-10, 0, 0}));
    EXPECT_FALSE(Navigation::NearestPoint({60, 0, 60}, 3));
}

TEST(Navigation, WhoeverStandsWhereTwoCarsAreParkedGetsOut)
{
    Navigation::Open(MakeYard());
    NavAgent* person = MakeAgent({5, 0, 0});
    // The cars cover x from 3 to 4.8 and from 5.2 to 7. Only 0.4 m are left around the person at x
    // = 5, too little to walk in, so the ground is taken from under him.
    SceneObject* cars[] = {ParkCar({3.9f, 0, 0}), ParkCar({6.1f, 0, 0})};
    for (int i = 0; i < 20; ++i)
        Loop::RunFrame(0.05);
    Walk(person, {5, 0, -8});
    EXPECT_LT(glm::distance(person->Object().Position(), Vec3(5, 0, -8)), 0.3f);
    person->Object().Destroy();
    for (SceneObject* car : cars)
        car->Destroy();
}

TEST(Navigation, CarsThatAppearAtOnceAllCutTheGround)
{
    NavGeometry geometry;
    AddBlock(geometry, {-100, -1, -100}, {100, 0, 100});
    Navigation::Open(NavData::Bake(geometry));
    std::vector<SceneObject*> cars;
    // Neither Refresh nor FinishChanges is called for these 12 by 12 cars, so 144 changes wait for
    // the frames together. If some got lost, the count below would fall short.
    for (int i = 0; i < 144; ++i) {
        SceneObject* car = SceneObject::Create("car");
        car->SetPosition({float(i % 12) * 16 - 88, 0, float(i / 12) * 16 - 88});
        car->Add<NavObstacle>();
        cars.push_back(car);
    }
    const auto isCut = [](const SceneObject* car) { return !Navigation::IsOnMesh(car->Position()); };
    for (float time = 0; time < 6; time += 0.02f)
        Loop::RunFrame(0.02);
    EXPECT_EQ(std::ranges::count_if(cars, isCut), 144);
    for (SceneObject* car : cars)
        car->Destroy();
}

// Two levels of a building of which one stands at a time, on ground with a ditch that only the second
// bridges.
TEST(Navigation, ATemplateBringsItsOwnPieceOfGround)
{
    NavGeometry geometry;
    AddBlock(geometry, {-30, -1, -30}, {-2, 0, 30});
    AddBlock(geometry, {2, -1, -30}, {30, 0, 30});
    const auto addPiece = [&geometry](int piece, const Vec3& min, const Vec3& max) {
        const MeshData box = MakeBox(max - min);
        Pose pose;
        pose.position = (min + max) / 2.0f;
        geometry.Add(box.positions, box.indices, Space::ToMatrix(pose), NavArea::Path, piece);
    };
    addPiece(0, {7, 0, -2}, {7.3f, 3, 2});
    addPiece(1, {-3, -0.2f, -2}, {3, 0, 2});
    const std::string path = testing::TempDir() + "pieces.nav";
    // The list's order matches the piece numbers above: Level0 is piece 0, the wall, and Level1 is
    // piece 1, the bridge. Their place (4, 0, 0) is where the objects are put below, and the
    // pieces have to survive the file.
    NavData::Bake(geometry, {}, {}, {{"Level0", {4, 0, 0}, 0}, {"Level1", {4, 0, 0}, 0}}).Write(path);
    Navigation::Open(NavData::Read(path));
    std::remove(path.c_str());

    const auto stands = [](const char* name) {
        SceneObject* level = SceneObject::Create(name);
        level->SetPosition({4, 0, 0});
        level->Add<NavPiece>();
        Navigation::FinishChanges();
        return level;
    };
    const Vec3 inTheWall(7.15f, 0, 0), onTheBridge(0, 0, 0);
    EXPECT_TRUE(Navigation::IsOnMesh(inTheWall));
    SceneObject* level = stands("Level0");
    EXPECT_FALSE(Navigation::IsOnMesh(inTheWall));
    EXPECT_FALSE(Navigation::IsOnMesh(onTheBridge));
    level->Destroy();
    level = stands("Level1");
    EXPECT_TRUE(Navigation::IsOnMesh(inTheWall));
    NavAgent* agent = MakeAgent({-10, 0, 0});
    EXPECT_LT(Walk(agent, {10, 0, 0}), 20);
    EXPECT_GT(agent->Object().Position().x, 9);
    agent->Object().Destroy();
    // The new level is created before the old one goes, so for a moment two of the same name
    // stand. The end of the old one mustn't take away the ground that the new one still holds.
    SceneObject* former = std::exchange(level, stands("Level1"));
    former->Destroy();
    Navigation::FinishChanges();
    EXPECT_TRUE(Navigation::IsOnMesh(onTheBridge)); // the new one's
    level->Destroy();
    Navigation::FinishChanges();
    EXPECT_FALSE(Navigation::IsOnMesh(onTheBridge));
}

TEST(Navigation, AnAgentObeysItsSwitches)
{
    Navigation::Open(MakeYard());
    NavAgent* agent = MakeAgent({0, 0.4f, 0});
    EXPECT_NEAR(agent->Object().Position().y, 0, 0.15f); // put on the ground
    agent->SetDestination({10, 0, 0});
    for (int i = 0; i < 40; ++i)
        Loop::RunFrame(0.05);
    EXPECT_GT(agent->Object().Position().x, 1.5f);
    EXPECT_NEAR(Space::YawTowards(agent->Object().Forward()), 90, 15);

    agent->SetStopped(true);
    for (int i = 0; i < 20; ++i)
        Loop::RunFrame(0.05);
    // He had a second to slow down; from here one frame may move him by less than a centimetre.
    // The path has to outlast the stop.
    const Vec3 halted = agent->Object().Position();
    Loop::RunFrame(0.05);
    EXPECT_LT(glm::distance(agent->Object().Position(), halted), 0.01f);
    EXPECT_TRUE(agent->HasPath());

    agent->SetStopped(false);
    EXPECT_TRUE(agent->Warp({-10, 0, -10}));
    agent->SetEnabled(false);
    EXPECT_FALSE(agent->IsOnMesh());
    EXPECT_FALSE(agent->SetDestination({0, 0, 0}));
}

TEST(Navigation, BakedGroundSurvivesItsFileAndBrokenFilesDont)
{
    const std::string path = testing::TempDir() + std::to_string(getpid()) + "-yard.nav";
    const NavData yard = MakeYard();
    yard.Write(path);
    EXPECT_EQ(NavData::Read(path).tiles, yard.tiles);
    EXPECT_THROW(NavData::Read(path + "missing"), std::runtime_error);
    // The first 500 bytes stay, so the reader finds a beginning and has to notice that the rest is
    // gone. If the cut failed, the next check would mean nothing, hence the ASSERT.
    ASSERT_EQ(truncate(path.c_str(), 500), 0);
    EXPECT_THROW(NavData::Read(path), std::runtime_error);
    EXPECT_THROW(NavData::Bake({}), std::runtime_error);
    std::remove(path.c_str());
}
