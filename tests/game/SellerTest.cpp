// Street sellers as the player meets them: who stands where with which car, and when they come and go.
#include "engine/content/Content.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Slider.h"
#include "hud/GameCanvas.h"
#include "market/MarketServiceV2.h"
#include "play/Experienced.h"
#include "play/Play.h"
#include "player/HeroPlayerScript.h"
#include "state/EconomyService.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarLoader.h"
#include "state/cars/CarsInfo.h"
#include "state/cars/OwnedCars.h"
#include "town/TriggerCarSpawn.h"
#include "trading/CarSellerScript.h"
#include "trading/PanelStatsChat.h"
#include "trading/SellerCarSpawn.h"
#include "trading/ShowroomParkingSpots.h"
#include "world/DayNightManager.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <filesystem>
#include <map>

using namespace Hearthforge;

namespace {

const Play::Save FirstEconomy{{"CarsSold", 1}, {"Money", 36000}};
const Play::Save FirstDayV2{{"EconomyVariant", "v2"},
                            {"EconomySaveId", "0123456789abcdef0123456789abcdef"},
                            {"v2_tut_step", 5},
                            {"Money", 19200}};
const Vec3 Home(-223, 10.3f, 90);

CarInfoRandomizer& InfoOf(const SellerCarSpawn& seller)
{
    return *seller.car_container->Get<CarInfoRandomizer>();
}

class Sellers {
public:
    explicit Sellers(const Play::Save& save, const std::filesystem::path& keptIn = {})
        : play("Gameplay", save, false, keptIn)
    {
        play.RunFor(0.5f);
        DayNightManager::Instance->canStartDayNight = false;
    }

    void GoTo(const Vec3& place, float yaw = 0) { HeroPlayerScript::Instance->StandAt(place, yaw); }

    // All that are on their way. He looks around, since no car appears before his eyes.
    bool CarsCome(const TriggerCarSpawn& group)
    {
        play.RunFor(2);
        float yaw = 0;
        return play.WaitUntil(
            [&] {
                GoTo(HeroPlayerScript::Instance->Object().Position(), yaw += 10);
                bool isComing = false;
                for (const Ref<SellerCarSpawn>& seller : group.characters)
                    if (seller->IsSpawning()) {
                        CarLoader::LoadSync(seller->carName); // game time runs faster than disks
                        isComing = true;
                    }
                return !isComing;
            },
            20);
    }

    std::map<int32_t, int32_t> Offers() const // what each spot asks for
    {
        std::map<int32_t, int32_t> offers;
        for (const Ref<SellerCarSpawn>& seller : village.characters)
            if (seller->car_container)
                offers[seller->v2Spot] = InfoOf(*seller).carNormalPrice;
        return offers;
    }

    std::map<int32_t, int32_t> PlannedOffers() const // what the second economy's market says
    {
        std::map<int32_t, int32_t> offers;
        for (const Ref<SellerCarSpawn>& seller : village.characters)
            if (const auto car = MarketServiceV2::CarAt(seller->v2Location, seller->v2Spot, seller->v2Spots,
                                                        seller->v2StarterIndex))
                offers[seller->v2Spot] = car->ask;
        return offers;
    }

    Play play;
    TriggerCarSpawn& village = *Find::Object("VillageSellers")->Get<TriggerCarSpawn>();
};

// Nothing solid but the ground may be where the car stands.
void ExpectRoomFor(const SceneObject& car)
{
    std::array<Collider*, 32> met;
    const size_t count =
        Physics::OverlapBox(car.Position() + Vec3(0, 0.6f, 0), {0.8f, 0.4f, 1.9f}, car.Rotation(), met);
    for (size_t i = 0; i < count; ++i)
        EXPECT_TRUE(met[i]->Object().IsBelow(car)) << met[i]->Object().Path() << " stands in " << car.Name();
}

}

TEST(VillageSellers, OfferTheDaysCarsOfTheSecondEconomy)
{
    Sellers sellers(FirstDayV2);
    TriggerCarSpawn& village = sellers.village;
    sellers.GoTo({100, 10.3f, -76});
    ASSERT_TRUE(sellers.CarsCome(village));
    ASSERT_EQ(village.characters.size(), 12u);
    const SellerCarSpawn& starter = *village.characters[size_t(village.characters[0]->v2StarterIndex)];
    EXPECT_EQ(InfoOf(starter).carNormalPrice, 11720);
    for (const Ref<SellerCarSpawn>& seller : village.characters) {
        const auto planned = MarketServiceV2::CarAt(seller->v2Location, seller->v2Spot, 12, starter.v2Spot);
        EXPECT_EQ(seller->Object().IsActive(), bool(planned));
        ASSERT_EQ(bool(seller->car_container), bool(planned));
        if (!planned)
            continue;
        const CarInfoRandomizer& info = InfoOf(*seller);
        EXPECT_EQ(seller->car_container->Get<CarCustomization>()->CarId, planned->model->ourCarId);
        EXPECT_EQ(info.carNormalPrice, planned->ask);
        EXPECT_EQ(info.carMileage, planned->km);
        EXPECT_LT(glm::distance(seller->Object().Position(), seller->car_container->Position()), 3);
        ExpectRoomFor(*seller->car_container);
    }

    // Walking away and coming back changes nothing.
    const auto offers = sellers.Offers();
    sellers.GoTo(Home);
    sellers.play.RunFor(1);
    EXPECT_TRUE(sellers.Offers().empty());
    EXPECT_FALSE(starter.Object().IsActive()) << "people far away cost nothing";
    sellers.GoTo({100, 10.3f, -76});
    ASSERT_TRUE(sellers.CarsCome(village));
    EXPECT_EQ(sellers.Offers(), offers);

    // A seller who has heard enough leaves with his car, and one whose car was bought when it has gone.
    SellerCarSpawn& angry = *village.characters[size_t(offers.begin()->first)];
    angry.SellerLeftV2();
    EXPECT_FALSE(angry.Object().IsActive());
    SellerCarSpawn& done = *village.characters[size_t(offers.rbegin()->first)];
    const Ref<SceneObject> sold = done.car_container;
    InfoOf(done).isPurchased = true;
    done.MarkBoughtV2();
    sold->SetPosition(Home);
    sellers.GoTo(Home);
    sellers.play.RunFor(1);
    sellers.GoTo({100, 10.3f, -76});
    ASSERT_TRUE(sellers.CarsCome(village));
    EXPECT_TRUE(sold);
    EXPECT_FALSE(done.Object().IsActive());
    EXPECT_EQ(sellers.Offers().size(), offers.size() - 2);

    // At night the market closes.
    DayNightManager::Instance->time = 23.5f * 3600;
    sellers.play.RunFor(1);
    EXPECT_TRUE(sellers.Offers().empty());
    DayNightManager::Instance->time = 9 * 3600;
    ASSERT_TRUE(sellers.CarsCome(village));

    // Whoever sleeps close by finds the next day's cars, too.
    DayNightManager::Instance->day = 1;
    EXPECT_TRUE(sellers.play.WaitUntil(
        [&] { return sellers.CarsCome(village) && sellers.Offers() == sellers.PlannedOffers(); }, 60));
    EXPECT_NE(sellers.Offers(), offers);
}

// The player agrees on a price that he can't pay yet, leaves the game, gets another car first and comes back.
TEST(VillageSellers, KeepTheirWordUntilNight)
{
    constexpr Vec3 There(100, 10.3f, -76);
    std::string name = std::filesystem::temp_directory_path() / "deal-XXXXXX";
    const std::filesystem::path folder = mkdtemp(name.data());
    const auto starter = [](const Sellers& sellers) -> const SellerCarSpawn& {
        return *sellers.village.characters[size_t(sellers.village.characters[0]->v2StarterIndex)];
    };
    const auto talkTo = [](Sellers& sellers, const SellerCarSpawn& seller) -> PanelStatsChat& {
        seller.Get<CarSellerScript>()->Talk();
        sellers.play.RunFor(3);
        return *GameCanvas::Instance->Panel_CarSeller->GetBelow<PanelStatsChat>(true);
    };
    ASSERT_TRUE(Play::InOwnProcess([&] {
        Sellers sellers(Experienced("v2", {{"Money", 1000}, {"Gems", 5000}}), folder);
        sellers.GoTo(There);
        ASSERT_TRUE(sellers.CarsCome(sellers.village));
        PanelStatsChat& talk = talkTo(sellers, starter(sellers));
        ASSERT_TRUE(sellers.play.Press("showPanelPreBargain"));
        talk.SetFromPercent(50);
        ASSERT_TRUE(sellers.play.Press("CheckEnoughGemsForProposePrice"));
        EXPECT_LT(Prefs::GetInt("Gems"), 5000);
        Prefs::SetInt("Agreed", int32_t(talk.BargainSlider->Value()));
        Prefs::SetInt("Model", talk.currentCarId);
    }));
    EXPECT_TRUE(Play::InOwnProcess([&] {
        Sellers sellers({}, folder);
        const int32_t agreed = Prefs::GetInt("Agreed"), gems = Prefs::GetInt("Gems");
        sellers.GoTo(There);
        OwnedCars::Add({.carId = 3});
        ASSERT_TRUE(sellers.CarsCome(sellers.village));
        const SellerCarSpawn& seller = starter(sellers);
        ASSERT_TRUE(seller.HasCarForSale());
        EXPECT_EQ(InfoOf(seller).carNormalPrice, agreed);
        EXPECT_EQ(seller.carId, Prefs::GetInt("Model"));
        PanelStatsChat& talk = talkTo(sellers, seller);
        EXPECT_FALSE(sellers.play.Press("showPanelPreBargain"));
        EXPECT_TRUE(sellers.play.Press("BuyCar"));
        EXPECT_TRUE(seller.HasCarForSale()) << "he still can't pay";
        sellers.play.RunFor(1);
        Prefs::SetInt("Money", agreed);
        talk.BuyCar();
        EXPECT_FALSE(seller.HasCarForSale());
        EXPECT_EQ(Prefs::GetInt("Money"), 0);
        EXPECT_EQ(Prefs::GetInt("Gems"), gems);
    }));
    std::filesystem::remove_all(folder);
}

TEST(VillageSellers, HaveACarForAThinPurse)
{
    Sellers sellers({{"CarsSold", 1}, {"Money", 9000}});
    sellers.GoTo({100, 10.3f, -76});
    ASSERT_TRUE(sellers.CarsCome(sellers.village));
    EXPECT_TRUE(std::ranges::any_of(sellers.village.characters, [](const Ref<SellerCarSpawn>& seller) {
        return InfoOf(*seller).carNormalPrice <= 9000;
    }));
    for (const Ref<SellerCarSpawn>& seller : sellers.village.characters)
        if (seller->selectedTier == CarTier::F)
            EXPECT_LE(CarsInfo::Row(seller->carId)->CarPrice, 9000);
}

TEST(VillageSellers, HaveMoreThanBeginnersCarsForADealerWhoHasJustSoldHisLast)
{
    const Sellers sellers({{"CarsSold", 20}, {"GarageCarIdCounter", 20}, {"Money", 200000}});
    int32_t dearest = 0;
    for (const Ref<SellerCarSpawn>& seller : sellers.village.characters)
        for (int i = 0; seller->selectedTier == CarTier::F && i < 50; ++i) {
            seller->RegenerateCarId();
            dearest = std::max(dearest, CarsInfo::Row(seller->carId)->CarPrice);
        }
    EXPECT_GT(dearest, 30000);
}

TEST(VillageSellers, TakeAnyCarInTheFirstEconomyAndAnotherOnceItIsSold)
{
    Sellers sellers(FirstEconomy);
    TriggerCarSpawn& village = sellers.village;
    sellers.GoTo({100, 10.3f, -76});
    ASSERT_TRUE(sellers.CarsCome(village));
    for (const Ref<SellerCarSpawn>& seller : village.characters) {
        ASSERT_TRUE(seller->car_container);
        const CarInfoRandomizer& info = InfoOf(*seller);
        EXPECT_EQ(CarsInfo::Row(seller->carId)->carTier, seller->selectedTier);
        if (seller->selectedTier == CarTier::F)
            EXPECT_LE(info.carNormalPrice, 15000) << "a newcomer sells it without bargaining";
        EXPECT_TRUE(info.damage >= 1 && info.damage <= 3 && info.carFuel >= 70 && info.carMileage <= 50000);
        EXPECT_FALSE(info.rustEnable);
        EXPECT_TRUE(seller->car_container->Get<Body>()->IsKinematic());
        ExpectRoomFor(*seller->car_container);
    }

    // A sold car keeps its place until it has been driven away.
    SellerCarSpawn& seller = *village.characters[0];
    const Ref<SceneObject> sold = seller.car_container;
    int32_t promised = 0;
    InfoOf(seller).isPurchased = true;
    sold->SetPosition(seller.CarSpawnLocation->Position() + Vec3(5.9f, 0, 0));
    seller.StartCarSpawn();
    EXPECT_FALSE(seller.TryPromiseCar(promised));
    EXPECT_EQ(seller.car_container, sold);
    sold->SetPosition(Home);
    ASSERT_TRUE(seller.TryPromiseCar(promised));
    sellers.GoTo(Home); // where another one comes, he isn't seen
    sellers.play.RunFor(1);
    sellers.GoTo({100, 10.3f, -76});
    ASSERT_TRUE(sellers.CarsCome(village));
    EXPECT_TRUE(sold);
    ASSERT_TRUE(seller.car_container);
    EXPECT_EQ(seller.car_container->Get<CarCustomization>()->CarId, promised);
}

TEST(VillageSellers, BringNoCarWhereTheLastOneStandsAfterARestart)
{
    const Vec3 halfOnFirstPlace(41.4f, 10.7f, -67.6f);
    Play::Save save = FirstEconomy;
    save.emplace_back("MyGarageCars",
                      "car3_1,car12_2,car30_3,car21_4,car10_5,car1_6,"); // they come a little late
    for (const auto& [ending, value] : {std::pair{"PosX", halfOnFirstPlace.x},
                                        {"PosY", halfOnFirstPlace.y},
                                        {"PosZ", halfOnFirstPlace.z},
                                        {"RotX", 0.0f},
                                        {"RotY", 0.0f},
                                        {"RotZ", 0.0f}})
        save.emplace_back(std::string("PlayerTransform_car3_1_") + ending, value);
    Sellers sellers(save);
    ASSERT_TRUE(sellers.CarsCome(sellers.village));
    const SceneObject* bought = ShowroomParkingSpots::instance->GetOwnedCars().at(0);
    EXPECT_LT(glm::distance(bought->Position(), halfOnFirstPlace), 1);
    const SellerCarSpawn& seller = *sellers.village.characters.front();
    EXPECT_EQ(seller.car_container, bought);
    EXPECT_FALSE(seller.Object().IsActive()) << "he has nothing to sell";
}

TEST(VillageSellers, NeverLetACarAppearBeforeThePlayersEyes)
{
    Sellers sellers(FirstEconomy);
    SellerCarSpawn& seller = *sellers.village.characters[8];
    const Vec3 place = seller.CarSpawnLocation->Position();
    sellers.GoTo(place + Vec3(0, 0.1f, 12), 180);
    sellers.play.RunFor(4); // his eyes have opened meanwhile
    seller.StartCarSpawn();
    sellers.play.RunFor(6);
    EXPECT_TRUE(seller.IsSpawning());
    EXPECT_FALSE(seller.car_container);
    sellers.GoTo(place + Vec3(0, 0.1f, 12), 0);
    EXPECT_TRUE(sellers.play.WaitUntil([&] { return bool(seller.car_container); }, 20));

    // Whoever is switched off while his car comes gets it afterwards.
    seller.StartCarSpawn();
    sellers.village.Object().SetActive(false);
    sellers.play.RunFor(1);
    EXPECT_FALSE(seller.IsSpawning());
    sellers.village.Object().SetActive(true);
    EXPECT_TRUE(sellers.play.WaitUntil([&] { return bool(seller.car_container); }, 20));
}

TEST(VillageSellers, TurnToThePlayerAndBack)
{
    Sellers sellers(FirstEconomy);
    CarSellerScript& person = *sellers.village.characters[0]->Get<CarSellerScript>();
    const SceneObject& body = person.Object();
    const Quat before = body.Rotation();
    sellers.GoTo(body.Position() + Vec3(2, 0.05f, 0.5f));
    ASSERT_TRUE(sellers.CarsCome(sellers.village));
    const Vec3 came = HeroPlayerScript::Instance->Object().Position();
    person.Talk();
    EXPECT_EQ(GameCanvas::Instance->CurrentCarSeller, &body);
    sellers.play.RunFor(1.2f);
    const Vec3 way = HeroPlayerScript::Instance->Object().Position() - body.Position();
    EXPECT_LT(Space::AngleBetween(body.Forward(), way), 3);
    EXPECT_LT(Space::AngleBetween(body.Up(), Space::Up), 5);

    person.StartRotation();
    sellers.play.RunFor(0.3f); // he is left in the middle of it
    GameCanvas::Instance->Hide_Panel_CarSale();
    sellers.play.RunFor(1.2f);
    EXPECT_LT(Space::AngleBetween(body.Rotation(), before), 1);
    const Vec3 stands = HeroPlayerScript::Instance->Object().Position();
    EXPECT_LT(glm::distance(stands, came), 0.3f) << "or he couldn't talk to him again";
}

TEST(MarketSellers, StandOnMarketsThatAreBuiltForTheSecondEconomy)
{
    Play::Save save = FirstDayV2;
    save.insert(save.end(), {{"v2_tut_step", 16},
                             {"PlayerLevel", 136},
                             {"Experience", 9'000'000},
                             {"Day", 5},
                             {"DayTime", 11 * 3600.0f}});
    Sellers sellers(save);
    for (const auto& [name, sellersThere, away] :
         {std::tuple("TownMarketV2", 11u, Vec3(465, 10.3f, 12)),
          std::tuple("DockyardMarketV2", 9u, Vec3(-410, 10.3f, -337))}) {
        const SceneObject* site = Find::Object(name);
        ASSERT_TRUE(site);
        const auto groups = site->GetAllBelow<TriggerCarSpawn>();
        ASSERT_EQ(groups.size(), 1u);
        ASSERT_EQ(groups[0]->characters.size(), sellersThere);
        sellers.GoTo(away);
        ASSERT_TRUE(sellers.CarsCome(*groups[0]));
        EXPECT_GE(std::ranges::count_if(
                      groups[0]->characters,
                      [](const Ref<SellerCarSpawn>& seller) { return bool(seller->car_container); }),
                  8);
        for (const Ref<SellerCarSpawn>& seller : groups[0]->characters)
            if (seller->car_container) {
                EXPECT_NEAR(seller->Object().Position().y, 10.2f, 0.1f);
                ExpectRoomFor(*seller->car_container);
            }
    }
}
