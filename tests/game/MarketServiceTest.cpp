#include "EconomyTesting.h"
#include "economy/EconomyProfileV2.h"
#include "engine/core/SceneObject.h"
#include "market/DockyardMarketV2.h"
#include "market/MainMarketLayoutV2.h"
#include "market/MarketServiceV2.h"
#include "market/MarketSiteV2.h"
#include "market/SellerStand.h"
#include "town/TownLayoutV2.h"
#include "trading/SellerCarSpawn.h"

using Economy::MarketCarV2;
using Economy::MarketLocation;

namespace {

constexpr MarketLocation Town = MarketLocation::Town;
constexpr int32_t Spots = 12;

class MarketDay : public EconomyTesting {
protected:
    MarketDay()
    {
        Play("v2");
        Prefs::SetText("EconomySaveId", "0123456789abcdef0123456789abcdef");
        Prefs::SetInt("v2_tut_step", 16);
        Prefs::SetInt("Money", 30000);
        Prefs::SetInt("Day", 5);
        MarketServiceV2::SetSpotDistances(Town, {}); // forgets the plans of other saves
    }

    static std::optional<MarketCarV2> CarAt(int32_t spot)
    {
        return MarketServiceV2::CarAt(Town, spot, Spots, -1);
    }

    static int32_t FirstCar()
    {
        int32_t spot = 0;
        while (!CarAt(spot))
            ++spot;
        return spot;
    }
};

}

TEST_F(MarketDay, RemembersWhatBecameOfEachSpotUntilNight)
{
    Prefs::SetText("v2m_town", "5|3:b|x:b|:l|4:p12000");
    EXPECT_TRUE(MarketServiceV2::IsBought(Town, 3));
    EXPECT_TRUE(MarketServiceV2::IsPriceLocked(Town, 4));
    EXPECT_FALSE(MarketServiceV2::IsDiscounted(Town, 4));
    EXPECT_EQ(MarketServiceV2::Marks(Town).size(), 2u);

    MarketServiceV2::LockPrice(Town, 4, 11000, true);
    MarketServiceV2::LockPrice(Town, 1, 9000, false);
    EXPECT_EQ(Prefs::GetText("v2m_town"), "5|3:b|4:d11000|1:p9000");
    MarketServiceV2::MarkBought(Town, 1);
    EXPECT_FALSE(MarketServiceV2::IsPriceLocked(Town, 1));

    Prefs::SetInt("Day", 6);
    EXPECT_TRUE(MarketServiceV2::Marks(Town).empty());
    MarketServiceV2::MarkBought(Town, 1);
    EXPECT_EQ(Prefs::GetText("v2m_town"), "6|1:b");
}

TEST_F(MarketDay, OffersWhatIsLeftAtThePriceThatWasAgreed)
{
    const int32_t spot = FirstCar();
    const MarketCarV2 planned = *CarAt(spot);
    MarketServiceV2::LockPrice(Town, spot, 777, false);
    EXPECT_EQ(CarAt(spot)->ask, 777);
    MarketServiceV2::SetMark(Town, spot, "p"); // damaged
    EXPECT_EQ(CarAt(spot)->ask, planned.ask);
    MarketServiceV2::MarkSellerLeft(Town, spot);
    EXPECT_FALSE(CarAt(spot));
    EXPECT_FALSE(CarAt(-1));
    EXPECT_FALSE(CarAt(Spots));
}

TEST_F(MarketDay, IsPlannedForTheMoneyOfTheMorning)
{
    EXPECT_EQ(MarketServiceV2::Budget(Town, 5), 30000);
    Prefs::SetInt("Money", 500);
    EXPECT_EQ(MarketServiceV2::Budget(Town, 5), 30000);
    EXPECT_EQ(MarketServiceV2::Budget(Town, 6), 500);
    Prefs::SetText("v2m_budget_town", "6|much");
    EXPECT_EQ(MarketServiceV2::Budget(Town, 6), 500);
}

TEST_F(MarketDay, LeavesBeginnersEnoughFuel)
{
    const auto emptiest = [] {
        double missing = 0;
        for (int32_t spot = 0; spot < Spots; ++spot)
            if (const std::optional<MarketCarV2> car = CarAt(spot))
                missing = std::max(missing, car->state.fuel);
        return missing;
    };
    EXPECT_GT(emptiest(), 0.5);
    Prefs::SetInt("v2_tut_step", 15);
    EXPECT_EQ(emptiest(), 0.5);
}

TEST_F(MarketDay, GivesTheTentsSpotAwayOnlyWithoutATent)
{
    const int32_t spot = FirstCar();
    Prefs::SetInt("PlayerLevel", 40);
    MarketServiceV2::SetTentSpot(Town, spot);
    const Economy::EconomyProfileV2& profile = EconomyService::Profile();
    const int32_t tentDay = 7 + profile.market.sealedCar.days.town.front();
    Prefs::SetInt("Day", tentDay);
    EXPECT_TRUE(MarketServiceV2::IsTentSpot(Town, spot));
    EXPECT_FALSE(CarAt(spot));
    Prefs::SetInt("PlayerLevel", 1);
    EXPECT_FALSE(MarketServiceV2::SealedTentNow(Town));
}

TEST_F(MarketDay, OpensTheDockyardToTheExperienced)
{
    EXPECT_FALSE(MarketServiceV2::IsOpenNow(MarketLocation::Highlands));
    EXPECT_TRUE(MarketServiceV2::IsOpenNow(Town));
    Prefs::SetInt("PlayerLevel", 29);
    EXPECT_TRUE(MarketServiceV2::IsOpenNow(MarketLocation::Highlands));
    Prefs::SetInt("Day", 8); // a Monday
    EXPECT_FALSE(MarketServiceV2::IsOpenNow(MarketLocation::Highlands));
}

// --- where sellers stand -----------------------------------------------------------------------------------

TEST(SellerPlaces, OfTheVillageKeepTheStartersSlotFree)
{
    using Slots = std::vector<int32_t>;
    EXPECT_EQ(TownLayoutV2::Assign(3, 0), (Slots{8, 0, 11}));
    EXPECT_EQ(TownLayoutV2::Assign(3, -1), (Slots{0, 1, 11}));
    EXPECT_EQ(TownLayoutV2::Assign(13, 12), (Slots{0, 1, 2, 3, 4, 5, 6, 7, 9, 10, -1, -1, 8}));
}

namespace {

std::vector<Ref<SellerCarSpawn>> Sellers(int count)
{
    std::vector<Ref<SellerCarSpawn>> sellers;
    for (int i = 0; i < count; ++i) {
        SceneObject* person = SceneObject::Create("Seller");
        person->SetPosition({float(i), 10, 0});
        SceneObject* car = SceneObject::Create("Car", person);
        car->SetLocalPosition({2, 0.1f, 0});
        auto* seller = person->Add<SellerCarSpawn>();
        seller->CarSpawnLocation = car;
        sellers.emplace_back(seller);
    }
    return sellers;
}

void ExpectCarAt(const SellerCarSpawn& seller, const Vec3& slot)
{
    const Vec3 car = seller.CarSpawnLocation->Position();
    EXPECT_NEAR(car.x, slot.x, 0.01f);
    EXPECT_NEAR(car.z, slot.z, 0.01f);
    EXPECT_NEAR(car.y, 10.1f, 0.01f);
}

}

TEST(SellerPlaces, PutEachCarOnItsSlotAndTheLastWhereATentCanStand)
{
    const MarketSiteV2& dockyard = DockyardMarketV2::Site();
    const auto atDockyard = Sellers(3);
    dockyard.Apply(atDockyard);
    for (const auto& [seller, slot] : {std::pair(0, 0), std::pair(1, 1), std::pair(2, 8)})
        ExpectCarAt(*atDockyard[size_t(seller)], dockyard.Slots[size_t(slot)]);
    EXPECT_NEAR(atDockyard[0]->Object().Position().x, -429, 0.01f) << "left of a car that looks south";

    const auto atMarket = Sellers(14);
    MainMarketLayoutV2::Apply(atMarket);
    ExpectCarAt(*atMarket[6], MainMarketLayoutV2::Slot(7));
    ExpectCarAt(*atMarket[13], MainMarketLayoutV2::Slot(MainMarketLayoutV2::TentSlot));
    EXPECT_EQ(atMarket[11]->Object().Position(), Vec3(11, 10, 0)) << "there is no place for him";
    for (const auto& group : {atDockyard, atMarket})
        for (const Ref<SellerCarSpawn>& seller : group)
            seller->Object().Destroy();
}
