// What the dealership owes and earns at night, and what things are called.
#include "economy/EconomyProfileV2.h"
#include "engine/core/SceneObject.h"
#include "game/EconomyTesting.h"
#include "meta/AdvertisingBannerParent.h"
#include "meta/AdvertisingBannerSpots.h"
#include "state/BillboardsV2.h"
#include "state/BillsServiceV2.h"
#include "state/NamesV2.h"
#include "state/cars/CarsInfo.h"

namespace {

class Nights : public EconomyTesting {
protected:
    Nights() { Play("v2"); }
    ~Nights() override { scene->Destroy(); }

    static int32_t Owed() { return Prefs::GetInt("TotalTaxes"); }

    SceneObject* scene = SceneObject::Create("Scene");
};

TEST_F(Nights, PileUpBills)
{
    BillsServiceV2::ChargeNight(1);
    EXPECT_FALSE(Prefs::Has("TotalTaxes")) << "the first days are free";

    BillsServiceV2::ChargeNight(2);
    EXPECT_EQ(Owed(), 160);
    EXPECT_EQ(Prefs::GetInt("TaxesDaysPassed"), 0);

    Prefs::SetText("MyGarageCars", "car1_1,car2_2,");
    Prefs::SetInt("CarsTotalPriceToday", 10000);
    Prefs::SetInt("DealershipUpgradeLevel", 7); // more than there are
    BillsServiceV2::ChargeNight(3);
    EXPECT_EQ(Owed(), 160 + 1120 + 320 + 200);
    EXPECT_EQ(Prefs::GetInt("TaxesDaysPassed"), 1);
    EXPECT_EQ(BillsServiceV2::Rent(), 1280);
    EXPECT_EQ(BillsServiceV2::Insurance(), 320);
    EXPECT_EQ(BillsServiceV2::Tax(), 200);

    Prefs::SetInt("v2_bill_free", 1);
    BillsServiceV2::ChargeNight(4);
    EXPECT_EQ(Owed(), 1800);
}

TEST_F(Nights, AreCheaperOnceForAnAdvert)
{
    Prefs::SetInt("TotalTaxes", 1000);
    Prefs::SetInt("v2_bill_rent", 600);
    Prefs::SetInt("v2_bill_insurance", 300);
    Prefs::SetInt("v2_bill_tax", 100);
    for (int watched = 0; watched < 2; ++watched) {
        BillsServiceV2::ApplyAdDiscount();
        EXPECT_EQ(Owed(), 900);
        EXPECT_EQ(BillsServiceV2::Rent(), 540);
        EXPECT_EQ(BillsServiceV2::Insurance(), 270);
        EXPECT_EQ(BillsServiceV2::Tax(), 90);
    }
    BillsServiceV2::Paid();
    EXPECT_FALSE(BillsServiceV2::AdUsed());
    EXPECT_EQ(BillsServiceV2::Rent(), 0);
}

TEST_F(Nights, EarnWithRentedBillboards)
{
    auto* spots = scene->Add<AdvertisingBannerSpots>();
    for (int i = 0; i < 6; ++i) {
        auto* spot = SceneObject::Create("Board", scene)->Add<AdvertisingBannerParent>();
        spot->AdvertBannerName = "board" + std::to_string(i);
        spots->advertisingBannerParents.push_back(spot);
    }
    const Economy::UnlockLevels& unlocks = EconomyService::Profile().unlocks;
    Prefs::SetInt("board2", 1);
    Prefs::SetInt("board5", 2);
    Prefs::SetInt("PlayerLevel", unlocks.billboards - 1);
    EXPECT_EQ(BillboardsV2::NightIncome(), 0);
    Prefs::SetInt("PlayerLevel", unlocks.billboards);
    EXPECT_EQ(BillboardsV2::NightIncome(), 2 * 260); // 2040 without race and ridge, over 6
    Prefs::SetInt("PlayerLevel", unlocks.hillScrapyard);
    EXPECT_EQ(BillboardsV2::NightIncome(), 2 * 340);
    Prefs::SetInt("DealershipUpgradeLevel", 1);
    EXPECT_EQ(BillboardsV2::NightIncome(), 2 * 680);
    EXPECT_EQ(BillboardsV2::PerSpotPerDay(0), 0);
    Play("v1");
    EXPECT_EQ(BillboardsV2::NightIncome(), 0);
}

TEST_F(Nights, NamesAreThoseOfTheEconomy)
{
    auto* info = scene->Add<Hearthforge::CarsInfo>();
    info->carinfo.resize(2);
    info->carinfo[1].CarName = "Old name";
    info->carinfo[1].Year = 1961;
    const std::string newName = NamesV2::Car(1);
    EXPECT_NE(newName, "");
    EXPECT_EQ(NamesV2::Car(-1), "");
    EXPECT_EQ(NamesV2::Year(-1), 0);
    Play("v1");
    EXPECT_EQ(NamesV2::Car(1), "Old name");
    EXPECT_EQ(NamesV2::Year(1), 1961);
    EXPECT_EQ(NamesV2::Car(2), "");

    EXPECT_EQ(NamesV2::Market(1), "City Market");
    EXPECT_EQ(NamesV2::Market(-1), "Dockyard Market");
    EXPECT_EQ(NamesV2::Worker(7), "Tow Driver");
    EXPECT_EQ(NamesV2::Feature("wheel"), "Prize Wheel");
    EXPECT_EQ(NamesV2::Feature("Wheel"), "Wheel");
    EXPECT_EQ(NamesV2::Tier(Economy::TierV2::G), "Exclusive");
}

}
