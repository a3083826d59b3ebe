#include "engine/content/Content.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/nav/NavAgent.h"
#include "engine/nav/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Sprites.h"
#include "packages/traffic/RoadNetwork.h"
#include "play/Play.h"
#include "player/items/ItemScript.h"
#include "state/Ground.h"
#include "town/BusStop.h"
#include "town/TowRoutes.h"
#include "town/WorldMapIcon.h"
#include "trading/SellerCarSpawn.h"
#include "world/CityPointsManager.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>

// From the dealership's door one walks to every place that the map shows, and by car each lies beside a road.
TEST(Town, EveryPlaceIsReachedOnFootAndByRoad)
{
    Play play("Town");
    const auto roads = Content::Load<RoadNetwork>("RoadNetwork");
    play.RunFor(0.2f); // until the ground is there
    const Vec3 start = Find::Tagged("Player")->Position();
    std::vector<std::pair<const SceneObject*, NavAgent*>> walkers;
    for (const WorldMapIcon* icon : Find::All<WorldMapIcon>()) {
        const std::optional<Vec3> place = Navigation::NearestPoint(icon->Object().Position(), 12);
        ASSERT_TRUE(place) << icon->Object().Name() << " has no ground to stand on";
        SceneObject* walker = SceneObject::Create("Walker");
        walker->SetPosition(start + Vec3(float(walkers.size() % 4), 0, float(walkers.size() / 4)));
        NavAgent* agent = &*walker->Add<NavAgent>();
        agent->speed = 9;
        agent->SetDestination(*place);
        walkers.emplace_back(&icon->Object(), agent);
        EXPECT_LT(roads->Nearest(icon->Object().Position()).away, 70) << icon->Object().Name();
    }
    EXPECT_GE(walkers.size(), 14u);
    play.WaitUntil(
        [&] {
            return std::ranges::all_of(walkers, [](const auto& each) { return each.second->HasArrived(); });
        },
        180);
    for (const auto& [place, agent] : walkers)
        EXPECT_LT(glm::distance(agent->Object().Position(), place->Position()), 20) << place->Name();
}

// Cars are set down from above, and the ground is searched there: no roof, branch or wire may hang over them.
TEST(Town, NothingHangsOverTheSellersCars)
{
    Play play("Town");
    size_t places = 0;
    for (const SellerCarSpawn* seller : Find::All<SellerCarSpawn>()) {
        const Vec3 car = seller->CarSpawnLocation->Position();
        for (const Vec2& aside :
             {Vec2(0, 0), Vec2(1.3f, 2.6f), Vec2(-1.3f, 2.6f), Vec2(1.3f, -2.6f), Vec2(-1.3f, -2.6f)}) {
            const auto ground = Ground::Below({car.x + aside.x, 16, car.z + aside.y}, 12);
            ASSERT_TRUE(ground) << seller->Object().Name();
            EXPECT_NEAR(ground->y, car.y, 0.2f)
                << seller->Object().Name() << " at " << car.x << ", " << car.z;
        }
        ++places;
    }
    EXPECT_GE(places, 24u);
}

// The truck stops beyond the car, backs up in a bend, and drives over nothing that stands there.
TEST(Town, ATowTruckReachesEachSellersCar)
{
    Play play("Town");
    for (const SellerCarSpawn* seller : Find::All<SellerCarSpawn>()) {
        SCOPED_TRACE(seller->Object().Name());
        const Vec3 car = seller->CarSpawnLocation->Position();
        const TowRoutes::Route* route = TowRoutes::Find(car, 4);
        ASSERT_TRUE(route);
        const bool yard = route->UsesYardPaths();
        const Vec3 stop = yard ? route->approachPath.back() : route->roadPoint + route->roadDirection * 9.0f;
        const Vec3 heading = yard ? route->pickForward : route->carForward;
        const Vec3 hooked = car + route->carForward * 2.6f + heading * 3.3f;
        const float reach = 1.1f * glm::distance(stop, hooked);
        for (int step = 0; step <= 20; ++step) {
            const float t = float(step) / 20, u = 1 - t;
            const Vec3 at = stop * (u * u * (1 + 2 * t)) - route->roadDirection * (reach * t * u * u) +
                            hooked * (t * t * (3 - 2 * t)) + heading * (reach * t * t * u);
            const auto ground = Ground::Below({at.x, 14, at.z}, 6);
            ASSERT_TRUE(ground);
            EXPECT_NEAR(ground->y, car.y, 0.5f) << at.x << ", " << at.z;
        }
    }
}

// The player's eyes find what can be used by a trigger volume with one of these tags.
TEST(Town, WhateverCanBeUsedCanBeAimedAt)
{
    Play play("Town");
    size_t things = 0;
    for (const Hearthforge::ItemScript* item : Find::All<Hearthforge::ItemScript>(true)) {
        if (item->itemType == Hearthforge::ItemType::Bin)
            continue; // what is thrown finds it
        const SceneObject& thing = item->Object();
        const bool isSeen = std::ranges::any_of(thing.GetAllBelow<Collider>(true),
                                                [&](const Collider* each) {
                                                    return each->isTrigger && &each->Object() == &thing;
                                                }) &&
                            std::ranges::any_of(std::array{"Item", "Character", "MainCar", "TowingTruck"},
                                                [&](const char* tag) { return thing.HasTag(tag); });
        EXPECT_TRUE(isSeen) << thing.Path();
        ++things;
    }
    EXPECT_GT(things, 80u);
}

TEST(Town, PeopleHaveGroundWhereverTheyGo)
{
    Play play("Town");
    play.RunFor(0.2f);
    const CityPointsManager& points = *CityPointsManager::Instance;
    for (const auto* list : {&points.SpawnPoints, &points.TargetPoints, &points.Doors}) {
        EXPECT_GE(list->size(), 20u);
        for (const Ref<SceneObject>& point : *list)
            EXPECT_TRUE(Navigation::NearestPoint(point->Position(), 1.5f))
                << point->Name() << " at " << point->Position().x << ", " << point->Position().z;
    }
}

// Code finds these by their names, which no reference guards.
TEST(Town, HasWhatCodeLooksUpByName)
{
    Play play("Town");
    for (const char* name : {"NeighbourHoodMinimap", "DealershipMinimap", "Home", "CarRepairMinimap",
                             "CarPaintMinimap", "CarMarketMinimap", "NeighbourhoodBusStop", "SpawnPosition"})
        EXPECT_TRUE(Find::Object(name)) << name;
    size_t markets = 0;
    for (const BusStop* stop : Find::All<BusStop>())
        if (stop->Object().FindPath("Cube")) {
            EXPECT_TRUE(stop->Object().FindPath("VerticalGlow")) << stop->Object().Path();
            markets += stop->Object().Parent()->Name().find("CarMarket") != std::string::npos;
        }
    EXPECT_EQ(markets, 1u);

    for (const char* path : {"CarSeller0", "CarSeller4", "EconomyV2/SellersMain", "EconomyV2/BusShelterV2",
                             "npc/homeless", "CarWash/GantryJet", "CarWash/BrushFoam"})
        EXPECT_TRUE(Content::Template(path)) << path;
    EXPECT_TRUE(Content::Template("EconomyV2/SellersTown")->FindPath("StarterSpotMarker"));
    const SceneObject* pickup = Content::Template("TruckPickupAnim");
    EXPECT_TRUE(pickup->FindPath("towtruck_Rebuilt/ROOT_towtruck/ROOT_nub/crane_pivot"));
    EXPECT_TRUE(pickup->FindPath("Camera (1)"));

    for (const char* card :
         {"Dealership", "Home", "GasStation", "Neighbourhood", "CarWash", "CarRepair", "CarTuning",
          "CarMarket", "SpeedTest", "Auction", "CarPaint", "Junkyard", "DragRacing", "Drift"})
        EXPECT_TRUE(Sprites::Named(std::string("CarTierIco/") + card + "Img")) << card;
    for (const char* card : {"Dealership", "Home", "GasStation", "Neighbourhood", "CarWash", "CarRepair",
                             "CarTuning", "MainMarket", "SpeedTest", "Auction", "CarPaint", "Scrapyard",
                             "Race", "AutoWash", "Drift", "TownMarket", "DockyardMarket"})
        EXPECT_TRUE(Sprites::Named(std::string("CarTierIcoV2/") + card + "Img")) << card;
}
