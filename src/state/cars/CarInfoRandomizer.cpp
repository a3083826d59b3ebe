#include "state/cars/CarInfoRandomizer.h"

#include "base/Rounding.h"
#include "economy/EconomyProfileV2.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/physics/Collider.h"
#include "meta/Deeds.h"
#include "meta/XpV2.h"
#include "state/AdvancedGameManager.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/NamesV2.h"
#include "state/Progress.h"
#include "state/ServicePrices.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarNavMeshObstacle.h"
#include "state/cars/CarSaleTooltip.h"
#include "state/cars/CarsInfo.h"
#include "state/cars/OwnedCar.h"
#include "trading/SpawnBuyers.h"

#include <algorithm>

KIND(Hearthforge::CarInfoRandomizer, Component)
{
    FIELD(saleTooltip);
    FIELD(PathArrow);
}

static const Economy::XpValues& Xp()
{
    return EconomyService::Profile().xp;
}

namespace Hearthforge {

CarInfoRandomizer* CarInfoRandomizer::OfBody(const Collider& visitor)
{
    return !visitor.isTrigger && visitor.Object().HasTag("MainCar") ? visitor.Get<CarInfoRandomizer>().Get()
                                                                    : nullptr;
}

void CarInfoRandomizer::OnCreated()
{
    if (!saleTooltip)
        saleTooltip = Object().GetBelow<CarSaleTooltip>(true).Get();
    PutCarOutOfSale();
    CarNavMeshObstacle::Ensure(Object());
}

void CarInfoRandomizer::OnStarted()
{
    const CarCustomization* custom = Get<CarCustomization>();
    if (custom && custom->isTowingCar)
        carFuel = 100; // it never runs dry
    if (!custom || custom->isTowingCar || isInDragRaceMode || custom->CarPrefId.empty())
        return;
    const OwnedCar owned = Owned();
    const auto load = [&owned](int32_t& gauge, CarKeys::Whole& key, int32_t most) {
        gauge = std::clamp(owned.Get(key, gauge), 0, most);
    };
    load(damage, CarKeys::DamageWhenBought, 10);
    load(dirty, CarKeys::DirtWhenBought, 10);
    load(paintAndRust, CarKeys::PaintAndRustWhenBought, 10);
    load(carFuel, CarKeys::FuelWhenBought, 100);
    load(carMileage, CarKeys::Mileage, INT32_MAX);
    LoadServices();
    carBuyPrice = owned.Get(CarKeys::BuyPrice, carBuyPrice);
    carInitialBuyPrice = owned.Get(CarKeys::InitialBuyPrice, carInitialBuyPrice);
    if (damage == 10)
        rustEnable = true;
    GetCarSalePrice();
    CalculateCarPrice();
    if (EconomyService::IsV2()) {
        if (LoadV2State(custom->CarPrefId))
            carNormalPrice = carInitialBuyPrice;
        GrantV2JobReward();
    }
    // Without a wallet, as in the menu, it waits for its reward.
    if (owned.Has(CarKeys::IsInAutomaticWash) && AdvancedGameManager::Instance)
        SaveCarClean();
    RefreshPaint();
}

void CarInfoRandomizer::RefreshPaint() const
{
    if (CarCustomization* custom = Get<CarCustomization>())
        custom->ChangePrintsColor();
}

void CarInfoRandomizer::LoadServices()
{
    const OwnedCar owned = Owned();
    for (const auto* paid : {&CarKeys::RepairPaid, &CarKeys::CleanPaid, &CarKeys::PolishPaid,
                             &CarKeys::PaintAndRustPaid, &CarKeys::FuelPaid})
        TotalRepairCosts = SaturateToInt32(double(TotalRepairCosts) + owned.Get(*paid));
    if (owned.Has(CarKeys::RepairPaid)) {
        fullydamagerepair = true;
        damage = 0;
    }
    if (owned.Has(CarKeys::CleanPaid)) {
        fullycarclean = true;
        dirty = 0;
    }
    if (owned.Has(CarKeys::PaintAndRustPaid)) {
        fullycarPaintAndRustFree = true;
        paintAndRust = 0;
    }
    if (owned.Has(CarKeys::FuelPaid)) {
        refuellingComplete = true;
        carFuel = 100;
    }
    fullcarpolish = owned.Has(CarKeys::PolishPaid);
    hasPaidForCarCleaning = owned.Has(CarKeys::HasWashTicket);
    isUnderDetailing = owned.Has(CarKeys::HasPolishTicket);
    carHasBeenInspected = owned.Has(CarKeys::IsInspected);
}

OwnedCar CarInfoRandomizer::Owned() const
{
    const CarCustomization* custom = Get<CarCustomization>();
    return OwnedCar(custom ? std::string_view(custom->CarPrefId) : "");
}

int32_t CarInfoRandomizer::CatalogPrice() const
{
    const CarCustomization* custom = Get<CarCustomization>();
    const carInfo* row = custom ? CarsInfo::Row(custom->CarId) : nullptr;
    return row ? row->CarPrice : 0;
}

float CarInfoRandomizer::ScrapDiscount() const
{
    return rustEnable || Owned().Has(CarKeys::IsTotaled) ? GlobalFunctions::JunkyardDiscount : 1;
}

void CarInfoRandomizer::CalculateCarPrice()
{
    const int32_t price = CatalogPrice();
    if (price == 0)
        Log::Warning("{} has no price: its model isn't in the catalogue", Object().Name());
    RefreshV1Value();
    carNormalPrice = SaturateToInt32(Random::Shared().Between(1, 1.2f) * float(price) * ScrapDiscount());
    carBuyPrice = Owned().Get(CarKeys::BuyPrice, carNormalPrice);
}

void CarInfoRandomizer::RefreshV1Value()
{
    if (hasV2State && EconomyService::IsV2())
        return;
    const int32_t percentage = damage + paintAndRust + (dirty + (100 - carFuel) / 2) / 2;
    carRealPriceGold = SaturateToInt32((1 - percentage / 100.0 - carMileage * 0.000001) * CatalogPrice() *
                                       double(ScrapDiscount()));
}

void CarInfoRandomizer::RandomizeCarInfo()
{
    struct Band {
        int32_t belowLevel, worst, farthest, leastFuel, mostFuel;
    };
    static constexpr Band bands[] = {
        {3, 3, 50'000, 70, 100}, {6, 5, 100'000, 40, 79}, {INT32_MAX, 7, 200'000, 30, 49}};
    const int32_t level = GlobalFunctions::ProgressLevel(Progress::Level());
    const Band* band = bands;
    while (level >= band->belowLevel)
        ++band;
    const auto draw = [](int32_t least, int32_t most) {
        return least + Random::Shared().Below(most - least + 1);
    };
    damage = draw(1, band->worst);
    dirty = draw(1, band->worst);
    paintAndRust = draw(1, band->worst);
    carMileage = draw(0, band->farthest);
    carFuel = draw(band->leastFuel, band->mostFuel);
    if (rustEnable)
        damage = paintAndRust = 10;
    RefreshPaint();
    CalculateCarPrice();
}

void CarInfoRandomizer::SaveAutomaticWash()
{
    Owned().Set(CarKeys::IsInAutomaticWash, 1);
}

void CarInfoRandomizer::SaveWashTicket()
{
    Owned().Set(CarKeys::HasWashTicket, 1);
    hasPaidForCarCleaning = true;
}

void CarInfoRandomizer::SavePolishTicket()
{
    Owned().Set(CarKeys::HasPolishTicket, 1);
    isUnderDetailing = true;
}

// Each service is written whole or not at all: what may fail comes first, the gauges last.
void CarInfoRandomizer::SaveRepair()
{
    const bool isV2 = ServicePrices::IsV2(&Object());
    v2RepairSecondsPaid = 0; // those of the repair before
    const float secondsPaid = isV2 ? ServicePrices::RepairSeconds(&Object()) : 0;
    ChangeWhole([this] {
        OwnedCar owned = Owned();
        Record(owned, Service::Repair);
        if (hasV2State && v2IsWreck)
            QueueV2JobReward(Xp().repair, {CountersV2::Repairs, CountersV2::WrecksRepaired});
        else if (hasV2State)
            QueueV2JobReward(Xp().repair, {CountersV2::Repairs});
        ApplyV2Service(Service::Repair);
    });
    damage = 0;
    fullydamagerepair = true;
    v2RepairSecondsPaid = secondsPaid;
    RefreshV1Value();
}

void CarInfoRandomizer::EndRepair()
{
    v2RepairSecondsPaid = 0;
    rustEnable = false;
    RefreshV1Value();
}

void CarInfoRandomizer::SaveCarClean()
{
    ChangeWhole([this] {
        OwnedCar owned = Owned();
        Record(owned, Service::Wash);
        owned.Delete(CarKeys::IsInAutomaticWash);
        owned.Delete(CarKeys::HasWashTicket);
        if (hasV2State) {
            XpV2::Grant(Xp().wash);
            Deeds::Count(CountersV2::Washes);
        }
        ApplyV2Service(Service::Wash);
    });
    dirty = 0;
    fullycarclean = true;
    hasPaidForCarCleaning = false;
    RefreshV1Value();
    RefreshPaint();
}

void CarInfoRandomizer::SaveCarPolish()
{
    OwnedCar owned = Owned();
    Record(owned, Service::Polish);
    owned.Delete(CarKeys::HasPolishTicket);
    fullcarpolish = true;
    isUnderDetailing = false;
}

void CarInfoRandomizer::SaveCarPaintAndRust()
{
    v2PaintSecondsPaid = 0; // those of the job before
    const float secondsPaid = ServicePrices::IsV2(&Object()) ? ServicePrices::PaintSeconds(&Object()) : 0;
    ChangeWhole([this] {
        OwnedCar owned = Owned();
        Record(owned, Service::SpotFix);
        Deeds::Count(Deeds::Paint);
        const bool isTouchUp = ServicePrices::NextPaintIsTouchUp;
        if (hasV2State)
            QueueV2JobReward(Xp().paint, {v2IsWreck   ? CountersV2::RustRemoved
                                          : isTouchUp ? CountersV2::TouchUps
                                                      : CountersV2::Paints});
        ApplyV2Job([this](Economy::CarStateV2& state) {
            Work(state, Service::SpotFix);
            v2IsWreck = false;
        });
    });
    paintAndRust = 0;
    fullycarPaintAndRustFree = true;
    v2PaintSecondsPaid = secondsPaid;
    RefreshV1Value();
    RefreshPaint();
}

void CarInfoRandomizer::SaveRepaint()
{
    ChangeWhole([this] {
        ApplyV2FullRepaint();
        SaveCarPaintAndRust();
    });
}

void CarInfoRandomizer::SaveCarFuel()
{
    ChangeWhole([this] {
        OwnedCar owned = Owned();
        Record(owned, Service::Fuel);
        if (hasV2State) {
            XpV2::Grant(Xp().fuel);
            Deeds::Count(CountersV2::Refuels);
        }
        ApplyV2Service(Service::Fuel);
    });
    carFuel = 100;
    hasPaidForFuel = true;
    RefreshV1Value();
}

void CarInfoRandomizer::SaveCarInspection()
{
    Owned().Set(CarKeys::IsInspected, 1);
    carHasBeenInspected = true;
}

void CarInfoRandomizer::SetPurchasePrice(int32_t price)
{
    carBuyPrice = carInitialBuyPrice = price;
}

int32_t CarInfoRandomizer::SavedBuyPrice() const
{
    return Owned().Get(CarKeys::BuyPrice, carBuyPrice);
}

int32_t CarInfoRandomizer::SavedInitialBuyPrice() const
{
    return Owned().Get(CarKeys::InitialBuyPrice, carInitialBuyPrice);
}

int32_t CarInfoRandomizer::CoinsPaid() const
{
    const int32_t price = SavedInitialBuyPrice();
    return Owned().Has(CarKeys::CostNoCoins) ? 0 : price > 0 ? price : carNormalPrice;
}

void CarInfoRandomizer::SaveCarSalePrice(int32_t price)
{
    Owned().Set(CarKeys::SalePrice, price);
    carSellingPrice = price;
}

void CarInfoRandomizer::RemoveCarSalePrice()
{
    Owned().Delete(CarKeys::SalePrice);
    carSellingPrice = 0;
}

void CarInfoRandomizer::GetCarSalePrice()
{
    carSellingPrice = Owned().Get(CarKeys::SalePrice, carSellingPrice);
}

void CarInfoRandomizer::RefreshTooltip(bool visible)
{
    if (PathArrow)
        PathArrow->SetActive(false);
    if (!saleTooltip)
        return;
    if (!visible || !isOnSale) {
        saleTooltip->Hide();
        return;
    }
    const CarCustomization* custom = Get<CarCustomization>();
    if (custom && CarsInfo::Row(custom->CarId))
        saleTooltip->SetCarName(NamesV2::Car(custom->CarId));
    if (carSellingPrice <= 0)
        GetCarSalePrice();
    saleTooltip->SetPrice(carSellingPrice);
    saleTooltip->Show();
}

void CarInfoRandomizer::PutCarOnSale()
{
    isOnSale = true;
    RefreshTooltip(true);
}

void CarInfoRandomizer::PutCarOutOfSale()
{
    isOnSale = false;
    if (SpawnBuyers::instance)
        SpawnBuyers::instance->RemoveFromPending(Object());
    RefreshTooltip(false);
}

void CarInfoRandomizer::HideCarSaleTooltip()
{
    RefreshTooltip(false);
}

void CarInfoRandomizer::ShowCarSaleTooltip()
{
    RefreshTooltip(true);
}

}
