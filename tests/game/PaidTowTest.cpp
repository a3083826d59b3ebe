// A truck fetches a car that the player has bought in the street, and brings it to his dealership.
#include "engine/core/Find.h"
#include "engine/core/Random.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/MeshRenderer.h"
#include "hud/GameCanvas.h"
#include "packages/traffic/TrafficVehicle.h"
#include "packages/vehicle/CarController.h"
#include "play/Experienced.h"
#include "player/HeroPlayerScript.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarLoader.h"
#include "town/TowCinematic.h"
#include "town/TriggerCarSpawn.h"
#include "town/TruckPickupAnim.h"
#include "trading/CarTrade.h"
#include "trading/SellerCarSpawn.h"
#include "trading/ShowroomParkingSpots.h"

#include <gtest/gtest.h>

#include <array>

using namespace Hearthforge;

namespace {

const Play::Save Save = Experienced("v1", {{"DayTime", 9 * 3600.0f}});

std::vector<SellerCarSpawn*> StreetSellers()
{
    std::vector<SellerCarSpawn*> all;
    for (const TriggerCarSpawn* group : Find::All<TriggerCarSpawn>())
        for (const Ref<SellerCarSpawn>& seller : group->characters)
            if (!seller->isJunkYard)
                all.push_back(seller.Get());
    return all;
}

SceneObject& BuyCarOf(Play& play, SellerCarSpawn& seller)
{
    const SceneObject& place = *seller.CarSpawnLocation;
    HeroPlayerScript::Instance->StandAt(place.Position() - place.Forward() * 5.0f + Vec3(0, 0.3f, 0), 0);
    EXPECT_TRUE(play.WaitUntil([&] { return seller.HasCarForSale(); }, 20)) << seller.Object().Path();
    play.RunFor(1.2f);
    SceneObject& car = *seller.car_container;
    EXPECT_TRUE(CarTrade::Buy(car, {.source = "seller", .price = Coins(1000)}));
    GameCanvas::Instance->CurrentSelectedCar = &car;
    return car;
}

void HaveItTowed(Play& play)
{
    GameCanvas::Instance->Show_Panel_CarOptions();
    play.RunFor(0.7f);
    ASSERT_TRUE(play.Press("Show_Panel_CarTowing"));
    play.RunFor(0.7f);
    const int32_t gems = Prefs::GetInt("Gems");
    ASSERT_TRUE(play.Press("PayTowCar"));
    Play::Call(*GameCanvas::Instance, "PayTowCar"); // at the same moment
    EXPECT_EQ(Prefs::GetInt("Gems"), gems - 5);
    ASSERT_TRUE(Find::First<TruckPickupAnim>());
}

// Vehicles that the truck has run into, as far as they can be seen.
std::string CarsInTheWay(const TruckPickupAnim& pickup)
{
    const SceneObject& truck = *pickup.TowingCar;
    const BoxCollider& body = *truck.Get<BoxCollider>();
    std::array<Collider*, 32> found;
    const size_t count =
        Physics::OverlapBox(truck.PointToWorld(body.center), body.size * 0.5f, truck.Rotation(), found);
    std::string met;
    for (size_t i = 0; i < count; ++i) {
        const Body* other = found[i]->AttachedBody();
        if (other && (other->Get<CarController>() || other->Get<TrafficVehicle>()))
            met += other->Object().Name() + " ";
    }
    return met;
}

bool StandsOnItsSpot(const SceneObject& car)
{
    const auto* spot = ShowroomParkingSpots::instance->FindSpotUnder(car.Position());
    return spot && spot == ShowroomParkingSpots::instance->GetSpotOf(car);
}

}

TEST(PaidTow, MeetsNoCarOnItsWay)
{
    Play play("Gameplay", Save);
    play.RunFor(2);
    std::vector<SellerCarSpawn*> sellers = StreetSellers();
    ASSERT_GE(sellers.size(), 20u);
    for (int i = 0; i < 20; ++i) {
        SellerCarSpawn& seller = *sellers[size_t(Random::Shared().Below(int32_t(sellers.size())))];
        SCOPED_TRACE(seller.Object().Path());
        std::erase(sellers, &seller);
        SceneObject& car = BuyCarOf(play, seller);
        HaveItTowed(play);
        for (float time = 0; time < 30 && Find::First<TruckPickupAnim>(); time += Play::Frame) {
            play.RunFor(Play::Frame);
            if (const auto pickup = Find::First<TruckPickupAnim>())
                ASSERT_EQ(CarsInTheWay(*pickup), "") << "after " << time << " s";
        }
        EXPECT_FALSE(Find::First<TruckPickupAnim>());
        EXPECT_TRUE(StandsOnItsSpot(car));
        play.RunFor(2);
        GameCanvas::RemoveOwnedCarV2(car);
    }
}

TEST(PaidTow, HidesAParkedCarUntilItHasPassed)
{
    Play::Save save = Save;
    save.insert(save.end(), {{"MyGarageCars", "car3_1,"}, {"GarageCarIdCounter", 1}});
    Play play("Gameplay", save);
    CarLoader::LoadSync("car3_1");
    ASSERT_TRUE(play.WaitUntil([] { return !ShowroomParkingSpots::instance->GetOwnedCars().empty(); }, 10));
    SellerCarSpawn& seller = *StreetSellers()[0];
    const TowRoutes::Route& route = *TowRoutes::Find(seller.CarSpawnLocation->Position(), 1);
    SceneObject& parked = *ShowroomParkingSpots::instance->GetOwnedCars()[0];
    parked.SetPosition(route.roadPoint + Space::Up * 0.6f);
    BuyCarOf(play, seller);
    const MeshRenderer& body = *parked.GetBelow<MeshRenderer>();
    HaveItTowed(play);
    play.RunFor(2);
    EXPECT_FALSE(body.IsEnabled());
    ASSERT_TRUE(play.WaitUntil([] { return !Find::First<TruckPickupAnim>(); }, 30));
    EXPECT_TRUE(body.IsEnabled());
    EXPECT_TRUE(parked.Get<BoxCollider>()->IsEnabled());
    EXPECT_TRUE(parked.Get<Body>()->IsKinematic());
}

TEST(PaidTow, HasDeliveredTheCarWhenTheGameEndsInItsMiddle)
{
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "paid-tow";
    std::filesystem::remove_all(folder);
    ASSERT_TRUE(Play::InOwnProcess([&] {
        Play play("Gameplay", Save, false, folder);
        play.RunFor(2);
        BuyCarOf(play, *StreetSellers()[0]);
        HaveItTowed(play);
        play.RunFor(7);
        ASSERT_TRUE(Find::First<TruckPickupAnim>());
    }));
    Play play("Gameplay", {}, false, folder);
    const ShowroomParkingSpots& showroom = *ShowroomParkingSpots::instance;
    ASSERT_TRUE(play.WaitUntil([&] { return !showroom.GetOwnedCars().empty(); }, 20));
    play.RunFor(1);
    EXPECT_TRUE(StandsOnItsSpot(*showroom.GetOwnedCars()[0]));
}

TEST(PaidTow, FetchesACarThatWasLeftAtItsSellersBeforeARestart)
{
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "tow-after-restart";
    std::filesystem::remove_all(folder);
    ASSERT_TRUE(Play::InOwnProcess([&] {
        Play play("Gameplay", Save, false, folder);
        play.RunFor(2);
        BuyCarOf(play, *StreetSellers()[0]).Get<CarCustomization>()->SavePos();
    }));
    Play play("Gameplay", {}, false, folder);
    const ShowroomParkingSpots& showroom = *ShowroomParkingSpots::instance;
    ASSERT_TRUE(play.WaitUntil([&] { return !showroom.GetOwnedCars().empty(); }, 20));
    SceneObject& car = *showroom.GetOwnedCars()[0];
    HeroPlayerScript::Instance->StandAt(car.Position() + car.Right() * 3.0f, 0);
    play.RunFor(3);
    GameCanvas::Instance->CurrentSelectedCar = &car;
    HaveItTowed(play);
    ASSERT_TRUE(play.WaitUntil([] { return !Find::First<TruckPickupAnim>(); }, 30));
    EXPECT_TRUE(StandsOnItsSpot(car));
}
