// A car that finds its way from point to point, forwards and backwards.
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "packages/vehicle/CarController.h"
#include "play/Play.h"
#include "town/RCCWaypointFollower.h"

#include <gtest/gtest.h>

TEST(WaypointFollower, DrivesForwardsBackwardsAndWaits)
{
    Play play("DrivingGround");
    play.RunFor(0.5f);
    SceneObject& spare = *Find::Object("Spare car");
    spare.SetPositionAndRotation({-40, 0.55f, -100}, Space::Yaw(0));
    CarController& car = *spare.Get<CarController>();
    car.SetEnabled(true);
    car.StartEngine(true);
    auto* follower = spare.Add<RCCWaypointFollower>();
    for (const Vec3& place : {Vec3(-40, 0.5f, -60), Vec3(-32, 0.5f, -30), Vec3(-40, 0.5f, -70)}) {
        SceneObject* point = SceneObject::Create("Waypoint");
        point->SetPosition(place);
        follower->waypoints.emplace_back(point);
    }
    follower->waitPoints = {{1, 2}, {1, 30}};

    ASSERT_TRUE(play.WaitUntil([&] { return follower->CurrentWaypoint() == 1; }, 30));
    EXPECT_LT(glm::distance(spare.Position(), follower->waypoints[0]->Position()), 5);
    EXPECT_LT(car.Speed(), 2);
    const double left = Clock::GameTime();
    ASSERT_TRUE(play.WaitUntil([&] { return follower->CurrentWaypoint() == 2; }, 25));
    EXPECT_GT(Clock::GameTime() - left, 2);
    ASSERT_TRUE(play.WaitUntil([&] { return follower->HasFinishedRoute(); }, 30));
    EXPECT_LT(glm::distance(spare.Position(), follower->waypoints[2]->Position()), 10);
    EXPECT_GT(spare.Forward().z, 0.5f) << "it has backed up, not turned round";
    const Vec3 end = spare.Position();
    play.RunFor(3);
    EXPECT_LT(glm::distance(spare.Position(), end), 0.2f);
}
