#include "packages/traffic/RoadNetwork.h"
#include "engine/content/Content.h"
#include "packages/map/RouteNavigator.h"

#include <gtest/gtest.h>

#include <algorithm>

// Whoever drives can get from anywhere to anywhere, always along lanes that join.
TEST(RoadNetwork, LeadsFromEveryLaneToEveryOther)
{
    const auto network = Content::Load<RoadNetwork>("RoadNetwork");
    ASSERT_TRUE(network);
    const int32_t count = int32_t(network->lanes.size());
    for (int32_t lane = 0; lane < count; ++lane)
        for (const int32_t next : network->lanes[size_t(lane)].next)
            EXPECT_LT(glm::distance(network->lanes[size_t(lane)].points.back(),
                                    network->lanes[size_t(next)].points.front()),
                      0.05f)
                << lane << " to " << next;
    for (int32_t lane = 0; lane < count; ++lane) {
        EXPECT_FALSE(network->Route({0, 1}, {lane, 0}).empty()) << "to " << network->lanes[size_t(lane)].road;
        EXPECT_FALSE(network->Route({lane, 1}, {0, 0}).empty())
            << "from " << network->lanes[size_t(lane)].road;
    }
}

TEST(RoadNetwork, DrivesOnTheRightAndTakesTheShortWay)
{
    const auto network = Content::Load<RoadNetwork>("RoadNetwork");
    const RoadNetwork::Place office =
        network->Nearest({-100, 10, 152}); // north of High Street's middle: westwards
    EXPECT_EQ(network->lanes[size_t(office.lane)].road, "High Street West");
    EXPECT_LT((network->PoseAt(office.lane, office.along).rotation * Vec3(0, 0, 1)).x, -0.99f);
    const RoadNetwork::Place village = network->Nearest({60, 10, -74.5f});
    float length = 0;
    for (const int32_t lane : network->Route(village, office))
        length += network->LengthOf(lane);
    EXPECT_NEAR(length, 615, 40); // up Meadow Road, not round the orchards
}

TEST(RoadNetwork, LeadsOutOfAYardAndIntoOneByTheirGates)
{
    const auto network = Content::Load<RoadNetwork>("RoadNetwork");
    const Vec3 office(-85, 10, 190), home(-235, 10, 95);
    const std::vector<Vec3> way = RouteNavigator::FindWay(*network, office, home);
    ASSERT_GT(way.size(), 4u);
    EXPECT_EQ(std::ranges::count(network->YardAt(office)->gates, way[1]), 1);
    EXPECT_EQ(std::ranges::count(network->YardAt(home)->gates, way[way.size() - 2]), 1);

    const Vec3 petrol(42, 10, 35);
    const std::vector<Vec3> toPetrol = RouteNavigator::FindWay(*network, office, petrol);
    ASSERT_GT(toPetrol.size(), 4u);
    EXPECT_NEAR(toPetrol[toPetrol.size() - 3].z, toPetrol[toPetrol.size() - 2].z, 1) << "it cuts a corner";
}

TEST(RoadNetwork, LeadsOnFromTheMiddleOfEachCrossing)
{
    const auto network = Content::Load<RoadNetwork>("RoadNetwork");
    const Vec3 office(-85, 10, 190);
    for (size_t i = 0; i < network->lanes.size(); ++i)
        if (const int32_t lane = int32_t(i); network->lanes[i].road.empty()) {
            const Vec3 middle = network->PoseAt(lane, network->LengthOf(lane) / 2).position;
            const std::vector<Vec3> way = RouteNavigator::FindWay(*network, middle, office);
            ASSERT_FALSE(way.empty()) << middle.x << " " << middle.z;
            EXPECT_LT(glm::distance(way[0], middle), 20) << middle.x << " " << middle.z;
            EXPECT_FALSE(RouteNavigator::FindWay(*network, office, middle).empty());
        }
}
