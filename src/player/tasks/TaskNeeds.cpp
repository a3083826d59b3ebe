#include "player/tasks/TaskNeeds.h"

#include "economy/MarketV2.h"
#include "economy/SellNegotiationV2.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "market/AuctionLotV2.h"
#include "market/MarketServiceV2.h"
#include "market/OrdersV2.h"
#include "meta/Deeds.h"
#include "player/furniture/EquipmentScript.h"
#include "player/furniture/InventoryManager.h"
#include "player/tasks/CarToBuy.h"
#include "player/tasks/TaskItem.h"
#include "services/ServiceBay.h"
#include "startup/QorPlayerPref.h"
#include "state/EconomyService.h"
#include "state/Progress.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/OwnedCars.h"
#include "trading/SellerCarSpawn.h"
#include "trading/ShowroomParkingSpots.h"

#include <algorithm>
#include <functional>
#include <optional>
#include <string_view>

using Economy::MarketLocation;

namespace Hearthforge {

// --- his cars ----------------------------------------------------------------------------------------------

static bool Owns(const std::function<bool(const CarInfoRandomizer& car)>& isMeant)
{
    return std::ranges::any_of(Find::All<CarInfoRandomizer>(), [&isMeant](const CarInfoRandomizer* car) {
        return ShowroomParkingSpots::IsEligible(car->Object()) && isMeant(*car);
    });
}

// One that he can drive off now: nobody works on it, and it isn't for sale.
static bool HasCar(bool (*isMeant)(const CarInfoRandomizer& car))
{
    return Owns([isMeant](const CarInfoRandomizer& car) {
        return !car.isOnSale && !ServiceBay::Holding(&car.Object()) && isMeant(car);
    });
}

static bool IsThirsty(const CarInfoRandomizer& car)
{
    constexpr int32_t Enough = 70; // percent
    return car.carFuel < Enough;
}

static bool IsScratched(const CarInfoRandomizer& car)
{
    constexpr double Little = 0.1;
    return !car.v2IsWreck && (car.hasV2State ? car.v2State.Paint() > Little : car.paintAndRust > 0) &&
           ServicePrices::PaysToPaint(&car.Object());
}

// Such work costs as much as a car, and he would be sent to somebody who only refuses him.
template <int32_t (*price)(const SceneObject* car)>
static bool IsPayable(const CarInfoRandomizer& wreck)
{
    return wreck.v2IsWreck && price(&wreck.Object()) <= QorPlayerPref::Money.Get();
}

// As his menu offers it. In the second economy it goes to the mechanic, not home.
static bool CanBeTowed(const CarInfoRandomizer& car)
{
    return !ShowroomParkingSpots::IsAtYard(car.Object()) && !car.isInCar && !car.rustEnable &&
           SellerCarSpawn::StillHas(car) &&
           (!EconomyService::IsV2() || ServicePrices::PaysToRepair(&car.Object()));
}

// Who is asked no more than a car is worth takes it at once.
static bool IsHaggledFor(const CarInfoRandomizer& car)
{
    return car.isOnSale && (!car.hasV2State || !Economy::SellNegotiationV2::PaysListingDirectly(
                                                   car.carRealPriceGold, car.carSellingPrice));
}

// --- the markets -------------------------------------------------------------------------------------------

// For another hour: he has to get there. In the first economy they never close.
static bool IsOpen(MarketLocation market)
{
    return !EconomyService::IsV2() ||
           (MarketServiceV2::IsOpenNow(market) &&
            Economy::MarketV2::IsOpen(EconomyService::Profile(), market, MarketServiceV2::Day(),
                                      MarketServiceV2::Hour() + 1));
}

// Some days all of them cost more than he has.
static bool CanPayAnyWreck()
{
    return !EconomyService::IsV2() ||
           std::ranges::any_of(Find::All<SellerCarSpawn>(), [](const SellerCarSpawn* seller) {
               if (seller->v2Location != MarketLocation::Scrapyard)
                   return false;
               const std::optional<Economy::MarketCarV2> wreck = MarketServiceV2::CarAt(
                   seller->v2Location, seller->v2Spot, seller->v2Spots, seller->v2StarterIndex);
               return wreck && wreck->ask <= QorPlayerPref::Money.Get();
           });
}

static bool HasTent(MarketLocation market)
{
    return IsOpen(market) && MarketServiceV2::SealedTentNow(market);
}

// -----------------------------------------------------------------------------------------------------------

// Too little for most errands, and for another car. Whoever hasn't sold a few yet is told to anyway.
static bool IsPurseEmpty()
{
    constexpr int32_t Little = 5000, Few = 3;
    return QorPlayerPref::Money.Get() < Little && Deeds::Done(Deeds::CarSold) >= Few;
}

// Of any of them
struct CarNeed {
    std::string_view word;
    bool (*IsMet)(const CarInfoRandomizer& car);
};
static constexpr CarNeed OfCar[] = {
    {"Car", [](const CarInfoRandomizer& car) { return !car.v2IsWreck; }},
    {"CarInTown",
     [](const CarInfoRandomizer& car) {
         return !car.v2IsWreck && !ShowroomParkingSpots::IsAtYard(car.Object());
     }},
    {"CarToTow", CanBeTowed},
    {"DirtyCar", [](const CarInfoRandomizer& car) { return car.IsDirty() && !car.rustEnable; }},
    {"ThirstyCar", IsThirsty},
    {"DamagedCar",
     [](const CarInfoRandomizer& car) {
         return ServicePrices::NeedsRepair(&car.Object()) && ServicePrices::PaysToRepair(&car.Object());
     }},
    {"ScratchedCar", IsScratched},
    {"WreckToMend", IsPayable<ServicePrices::Repair>},
    {"WreckToPaint",
     [](const CarInfoRandomizer& car) {
         return IsPayable<ServicePrices::Repaint>(car) && ServicePrices::PaysToPaint(&car.Object());
     }},
};

struct Need {
    std::string_view word;
    bool (*IsThere)();
};
static constexpr Need All[] = {
    {"NoCar", [] { return OwnedCars::Ids().empty(); }},
    {"SpareCar", [] { return OwnedCars::Ids().size() > 2; }}, // while the others are for sale
    {"NoCarNorMoney", CarToBuy::IsBeyondMeans},
    {"EmptyPurse", IsPurseEmpty},
    {"CarToSell", [] { return Owns([](const CarInfoRandomizer& car) { return !car.rustEnable; }); }},
    {"CarToHaggleFor", [] { return Owns(IsHaggledFor); }},
    {"SkillPoint", [] { return Progress::SkillPoints.Get() > 0; }},
    {"Letter", [] { return OrdersV2::Unlocked() && OrdersV2::Current().has_value(); }},
    {"Furniture",
     [] {
         return InventoryManager::Instance &&
                std::ranges::any_of(InventoryManager::Instance->Inventories,
                                    [](const auto& row) { return row && row->CurrentInStorage > 0; });
     }},
    {"CityMarket", [] { return IsOpen(MarketLocation::Main); }},
    {"TownMarket", [] { return IsOpen(MarketLocation::City); }},
    {"DockyardMarket", [] { return IsOpen(MarketLocation::Highlands); }},
    {"AuctionHall", [] { return IsOpen(MarketLocation::Auction); }},
    {"AuctionCar", [] { return AuctionLotV2::CanWinAny(QorPlayerPref::Money.Get()); }},
    {"WreckToBuy", CanPayAnyWreck},
    {"TentInVillage", [] { return HasTent(MarketLocation::Town); }},
    {"TentAtScrapyard", [] { return HasTent(MarketLocation::Scrapyard); }},
};

bool IsNeed(std::string_view word)
{
    return std::ranges::count(OfCar, word, &CarNeed::word) + std::ranges::count(All, word, &Need::word) > 0;
}

static bool IsThere(const std::string& word)
{
    if (const auto* ofCar = std::ranges::find(OfCar, word, &CarNeed::word); ofCar != std::end(OfCar))
        return HasCar(ofCar->IsMet);
    const auto* need = std::ranges::find(All, word, &Need::word);
    if (need == std::end(All)) {
        Log::Error("No errand can need \"{}\"", word);
        return false;
    }
    return need->IsThere();
}

bool IsMeant(const SceneObject& car, const TaskItem& errand)
{
    const CarInfoRandomizer& info = *car.Get<CarInfoRandomizer>();
    return !info.isOnSale && std::ranges::all_of(OfCar, [&](const CarNeed& need) {
        return std::ranges::count(errand.Needs, need.word) == 0 || need.IsMet(info);
    });
}

static bool CanPay(const TaskItem& errand, bool isOffered)
{
    const bool isForFirstCar = OwnedCars::Ids().empty() && (errand.ObjectiveName == Deeds::CarBought ||
                                                            errand.ObjectiveName == Deeds::AnyCar ||
                                                            errand.ObjectiveName == Deeds::TalkToSeller);
    const double part = isOffered || isForFirstCar ? 1 : 1.5;
    return QorPlayerPref::Money.Get() >= errand.Coins * part && QorPlayerPref::Gems.Get() >= errand.Gems;
}

bool CanBeDone(const TaskItem& errand, bool isOffered)
{
    if (errand.Economy != 0 && (errand.Economy == 2) != EconomyService::IsV2())
        return false;
    const int32_t missing = errand.TotalAmount - Deeds::Done(errand.ObjectiveName);
    if (missing <= 0)
        return isOffered; // it is ticked off
    return Progress::Level() >= errand.FromLevel && MarketServiceV2::Day() >= errand.FromDay &&
           (errand.Within == 0 || missing <= errand.Within) && CanPay(errand, isOffered) &&
           std::ranges::all_of(errand.Needs, IsThere);
}

}
