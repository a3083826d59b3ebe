// The yard: cars come back to it, are parked where they are left, and never lie in each other.
#include "engine/content/Content.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/prefs/Prefs.h"
#include "hud/GameCanvas.h"
#include "packages/cloud/RemoteConfig.h"
#include "play/Play.h"
#include "player/HeroPlayerScript.h"
#include "state/AdvancedGameManager.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarFootprint.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarLoader.h"
#include "state/cars/OwnedCar.h"
#include "state/cars/OwnedCars.h"
#include "town/InsideDealershipCollider.h"
#include "trading/GroundQuad.h"
#include "trading/ParkingLayout.h"
#include "trading/ParkingSpot.h"
#include "trading/ShowroomParkingSpots.h"
#include "world/DealershipDoor.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

using namespace Hearthforge;

namespace {

constexpr Vec3 Yard(100, 0, 100);

// Spots side by side, 3 m apart; every second one is missing from the building.
SceneObject& Building(int spots, const Vec3& position)
{
    SceneObject& building = *SceneObject::Create("Building");
    building.SetPosition(position);
    const auto place = [&building](const Vec3& local) {
        SceneObject* made = SceneObject::Create("Place", &building);
        made->SetLocalPosition(local);
        return made;
    };
    ParkingLayout& layout = *building.Add<ParkingLayout>();
    for (int i = 0; i < spots; ++i)
        layout.anchors.push_back(place({3 * i, 0, 0}));
    layout.overflowPoint = place({0, 0, -12});
    layout.dealershipArea = place({20, 2, 0})->Add<BoxCollider>();
    layout.dealershipArea->isTrigger = true;
    layout.dealershipArea->size = {60, 8, 40};
    return building;
}

ShowroomParkingSpots& Showroom(Play& play)
{
    play.RunFor(0.5f); // so that the HUD has looked for its building, which isn't here
    SceneObject* zone = SceneObject::Create("Zone");
    zone->Add<BoxCollider>()->isTrigger = true;
    zone->Add<InsideDealershipCollider>();

    SceneObject* showroom = SceneObject::CreateTemplate("Showroom");
    ShowroomParkingSpots* yard = showroom->Add<ShowroomParkingSpots>();
    for (int i = 0; i < 8; ++i) {
        SceneObject* spot = Content::Template("places/parking_spot")->Instantiate(showroom);
        spot->Get<ParkingSpot>()->ParkingId = i;
        yard->ParkingSpots.push_back(spot);
    }
    return *showroom->Instantiate(Yard, Quat(1, 0, 0, 0))->Get<ShowroomParkingSpots>();
}

void AddCars(int count)
{
    for (int i = 0; i < count; ++i)
        OwnedCars::Add({.carId = i % 3});
}

}

TEST(GroundQuad, KnowsWhatTwoHaveInCommon)
{
    constexpr GroundQuad Unit{Vec2(0, 0), Vec2(1, 0), Vec2(1, 1), Vec2(0, 1)};
    const auto moved = [&Unit](float x, float z, float turn, float size) {
        GroundQuad quad = Unit;
        for (Vec2& corner : quad) {
            const Vec2 out = (corner - 0.5f) * size;
            corner = Vec2(x, z) + 0.5f +
                     Vec2(out.x * std::cos(turn) - out.y * std::sin(turn),
                          out.x * std::sin(turn) + out.y * std::cos(turn));
        }
        return quad;
    };
    struct Case {
        GroundQuad other;
        float shared;
    };
    for (const Case& each : {Case{Unit, 1}, Case{moved(1, 0, 0, 1), 0}, Case{moved(3, 3, 0, 1), 0},
                             Case{moved(0.5f, 0, 0, 1), 0.5f}, Case{moved(0.5f, 0.5f, 0, 1), 0.25f},
                             Case{moved(0, 0, 0.785398f, 1), 0.8284f}, Case{moved(0, 0, 0.3f, 4), 1}}) {
        GroundQuad backwards = each.other;
        std::ranges::reverse(backwards);
        EXPECT_NEAR(IntersectionArea(Unit, each.other), each.shared, 1e-4f);
        EXPECT_NEAR(IntersectionArea(Unit, backwards), each.shared, 1e-4f);
        EXPECT_NEAR(IntersectionArea(each.other, Unit), each.shared, 1e-4f);
    }
}

class ShowroomYard : public testing::Test {
protected:
    // The player's cars are on it as soon as there is a building.
    void Open(int spots)
    {
        const std::vector<std::string> ids = OwnedCars::Ids();
        std::ranges::for_each(ids, &CarLoader::LoadSync);
        yard.OnDealershipLoaded(&Building(spots, Yard + Vec3(0, 0, 5)));
        play.RunFor(0.3f);
        ASSERT_EQ(yard.GetOwnedCars().size(), ids.size());
    }

    SceneObject& Car(std::string_view id) const
    {
        const std::vector<SceneObject*> cars = yard.GetOwnedCars();
        return **std::ranges::find_if(
            cars, [id](const SceneObject* car) { return car->Get<CarCustomization>()->CarPrefId == id; });
    }

    int SpotOf(std::string_view id) const
    {
        const ParkingSpot* spot = yard.GetSpotOf(Car(id));
        const int number = spot ? spot->ParkingId : -1;
        EXPECT_EQ(Car(id).Get<CarCustomization>()->assignedSpotId, number);
        EXPECT_EQ(OwnedCar(id).Get(CarKeys::ParkingSpot, -1), number);
        return number;
    }

    void ExpectNoneInAnother() const
    {
        for (const SceneObject* car : yard.GetOwnedCars()) {
            EXPECT_FALSE(yard.OverlapsAnotherCar(*car)) << car->Get<CarCustomization>()->CarPrefId;
            EXPECT_NEAR(car->Position().y, yard.GetRestHeight(*car), 0.05f);
        }
    }

    Play play{"TestGround"};
    ShowroomParkingSpots& yard = Showroom(play);
};

TEST_F(ShowroomYard, MeasuresADrivenCarWithoutItsDriver)
{
    AddCars(1);
    Open(1);
    SceneObject& car = Car("car0_1");
    const float empty = CarFootprint::RestHeight(car);
    car.Get<CarCustomization>()->DriverAvatar->SetActive(true);
    play.RunFor(0.1f);
    EXPECT_FLOAT_EQ(CarFootprint::RestHeight(car), empty);
}

TEST_F(ShowroomYard, HasEachCarWhereItWasLeft)
{
    AddCars(7);
    const auto leave = [](std::string_view id, const Vec3& place) {
        OwnedCar record(id);
        record.Set(CarKeys::PositionX, place.x);
        record.Set(CarKeys::PositionY, place.y);
        record.Set(CarKeys::PositionZ, place.z);
        record.Set(CarKeys::RotationX, 0.0f);
        record.Set(CarKeys::RotationY, 30.0f);
        record.Set(CarKeys::RotationZ, 0.0f);
    };
    OwnedCar("car0_1").Set(CarKeys::ParkingSpot, 5);
    OwnedCar("car1_2").Set(CarKeys::ParkingSpot, 5); // as another car
    OwnedCar("car2_3").Set(CarKeys::ParkingSpot, 7); // which this building doesn't have
    leave("car0_4", {60, 0.6f, 70});
    leave("car1_5", Yard + Vec3(9.3f, 0.6f, 5.4f)); // nearly on a free spot
    leave("car2_6", {60.5f, 0.6f, 71});             // inside another car
    leave("car0_7", {60, 300, 70});                 // in the air
    Open(6);

    EXPECT_EQ(SpotOf("car0_1"), 5);
    EXPECT_EQ(SpotOf("car1_5"), 3);
    EXPECT_EQ(SpotOf("car0_4"), -1);
    EXPECT_NEAR(Car("car0_4").Position().x, 60, 0.01f);
    EXPECT_NEAR(Space::ToEuler(Car("car0_4").Rotation()).y, 30, 0.01f);
    const std::set<int> others{SpotOf("car1_2"), SpotOf("car2_3"), SpotOf("car2_6"), SpotOf("car0_7")};
    EXPECT_EQ(others, (std::set{0, 1, 2, 4}));
    ExpectNoneInAnother();
}

TEST_F(ShowroomYard, FollowsTheBuildingAndPilesNoCarsUp)
{
    AddCars(32); // more than a row beside the yard holds
    Open(3);
    EXPECT_EQ(yard.UnlockedParkingNbr, 3);
    ExpectNoneInAnother();
    EXPECT_EQ(SpotOf("car0_1"), 0);
    EXPECT_EQ(SpotOf("car0_4"), -1);

    yard.OnDealershipLoaded(&Building(8, Yard + Vec3(0, 0, 9)));
    play.RunFor(0.1f);
    EXPECT_EQ(yard.UnlockedParkingNbr, 8);
    EXPECT_EQ(SpotOf("car0_1"), 0);
    EXPECT_NEAR(Car("car0_1").Position().z, Yard.z + 9, 0.01f);
    EXPECT_GE(SpotOf("car0_4"), 3);
    ExpectNoneInAnother();

    yard.OnDealershipLoaded(&Building(2, Yard));
    play.RunFor(0.1f);
    EXPECT_EQ(SpotOf("car2_3"), -1);
    ExpectNoneInAnother();
}

TEST_F(ShowroomYard, GivesACarTheSpotThatItCoversMost)
{
    AddCars(2);
    OwnedCar("car0_1").Set(CarKeys::ParkingSpot, 0);
    OwnedCar("car1_2").Set(CarKeys::ParkingSpot, 4);
    Open(8);
    RemoteConfig::Receive("UnlockAllParkings", "0");
    SceneObject& car = Car("car0_1");
    struct Case {
        float x;
        int spot;
    };
    for (const Case& each : {Case{5.2f, 2}, Case{7.2f, 2}, Case{7.8f, 3}, Case{10.3f, 3}, Case{12, -1},
                             Case{0.4f, 0}, Case{-2.2f, -1}}) {
        car.SetPosition(Yard + Vec3(each.x, 0.6f, 5.5f));
        yard.OnCarExited(car);
        play.RunFor(0.1f);
        EXPECT_EQ(SpotOf("car0_1"), each.spot) << each.x;
        if (each.spot >= 0)
            EXPECT_NEAR(car.Position().x, Yard.x + 3 * float(each.spot), 0.01f);
    }

    yard.MoveCarTo(car, Yard + Vec3(3, 0, 5), Quat(1, 0, 0, 0));
    yard.OnCarExited(car);
    EXPECT_EQ(SpotOf("car0_1"), 1);
    play.RunFor(0.2f);
    car.SetPosition(Yard + Vec3(3, 0.6f, 25)); // driven away
    play.RunFor(0.2f);
    EXPECT_EQ(SpotOf("car0_1"), -1);
}

TEST_F(ShowroomYard, ParksNoCarOnPeople)
{
    AddCars(1);
    OwnedCar("car0_1").Set(CarKeys::ParkingSpot, 2);
    Open(3);
    HeroPlayerScript::Instance->StandAt(Yard + Vec3(1, 0, 5), 0);
    play.RunFor(0.1f);
    SceneObject& car = Car("car0_1");
    EXPECT_EQ(yard.FindFirstFreeSpot(&car, false)->ParkingId, 0);
    EXPECT_EQ(yard.FindFirstFreeSpot(&car, true)->ParkingId, 1);

    car.SetPosition(Yard + Vec3(-0.3f, 0.6f, 5)); // whoever has driven it there stands beside it
    yard.OnCarExited(car);
    EXPECT_EQ(SpotOf("car0_1"), 0);
}

TEST_F(ShowroomYard, ListsCarsWhenItOpens)
{
    AddCars(4);
    Open(2);
    for (const char* priced : {"car0_1", "car1_2", "car2_3"})
        Car(priced).Get<CarInfoRandomizer>()->SaveCarSalePrice(9000);
    SceneObject& far = Car("car1_2");
    yard.MoveCarTo(far, {60, 0, 70}, Quat(1, 0, 0, 0));
    EXPECT_FALSE(yard.PrepareCarForSale(far));

    yard.PutAllCarsOnSale();
    EXPECT_EQ(ShowroomParkingSpots::TelemetryCarsOnSale(), 2) << "without a price, or not on the yard";
    EXPECT_EQ(SpotOf("car2_3"), 1) << "where the other one stood";
    yard.PutAllCarsOnSale();
    EXPECT_EQ(ShowroomParkingSpots::TelemetryCarsOnSale(), 2);

    far.Get<CarInfoRandomizer>()->isInCar = false;
    yard.MoveCarTo(far, Yard + Vec3(15, 0, 5), Quat(1, 0, 0, 0));
    for (const auto& [policy, isAllowed] :
         {std::pair{NoFreeSpotOnSale::SellInPlace, true}, {NoFreeSpotOnSale::BlockWithMessage, false}}) {
        yard.noFreeSpotOnSale = policy;
        EXPECT_EQ(yard.PrepareCarForSale(far), isAllowed);
        EXPECT_EQ(SpotOf("car1_2"), -1);
    }

    yard.PutAllCarsOutOfSale();
    EXPECT_EQ(ShowroomParkingSpots::TelemetryCarsOnSale(), 0);
    EXPECT_EQ(Car("car0_1").Get<CarInfoRandomizer>()->carSellingPrice, 9000);
}

TEST_F(ShowroomYard, SellsAnotherSpot)
{
    RemoteConfig::Receive("UnlockAllParkings", "0");
    for (const Ref<SceneObject>& spot : yard.ParkingSpots)
        spot->Get<ParkingSpot>()->levelToUnlock = spot->Get<ParkingSpot>()->ParkingId;
    Prefs::SetInt("PlayerLevel", 2);
    Prefs::SetInt("Money", 5000);
    Prefs::SetInt("CarsSold", 1); // or his money would be kept for his first car
    AdvancedGameManager::Instance->UpdatePlayerValues();
    Open(6);
    EXPECT_EQ(yard.UnlockedParkingNbr, 3);

    yard.CheckAvailableParkingSpotToBuy();
    EXPECT_EQ(yard.ParkingIdToBuy, 3);
    ASSERT_TRUE(play.WaitUntil([&] { return yard.ParkingBuyPopup.activeInHierarchy(); }, 3));
    play.RunFor(0.5f);
    EXPECT_TRUE(play.Press("BuyParkingSpot"));
    play.RunFor(0.2f);
    EXPECT_EQ(Prefs::GetInt("Money"), 0);
    EXPECT_EQ(yard.UnlockedParkingNbr, 4);
    EXPECT_FALSE(yard.ParkingBuyPopup.activeInHierarchy());

    Prefs::SetInt("Money", 5000);
    yard.BuyParkingSpot();
    EXPECT_EQ(Prefs::GetInt("Money"), 5000) << "it is his already";
    Prefs::SetInt("Money", 0);
    yard.CheckAvailableParkingSpotToBuy();
    yard.BuyParkingSpot();
    EXPECT_EQ(yard.UnlockedParkingNbr, 4) << "no money is left";
}

TEST(Showroom, SaysThatItIsShutAfterARestart)
{
    for (const bool isListed : {true, false})
        EXPECT_TRUE(Play::InOwnProcess([isListed] {
            Play::Save save{{"MyGarageCars", "car3_1,"}, {"GarageCarIdCounter", 1}, {"CarsSold", 1}};
            if (isListed)
                save.emplace_back("carSalePrice_car3_1", 9000);
            Play play("Gameplay", save);
            play.RunFor(4);
            const GameCanvas& hud = *GameCanvas::Instance;
            EXPECT_EQ(hud.OpenDoorArrows->IsActive(), isListed);
            DealershipDoor::OpenForTheDay("test");
            EXPECT_FALSE(hud.OpenDoorArrows->IsActive());
        }));
}
