#include "trading/CarTrade.h"

#include "base/Rounding.h"
#include "economy/EconomyProfileV2.h"
#include "economy/ServicesV2.h"
#include "engine/prefs/AllOrNothing.h"
#include "engine/ui/Taps.h"
#include "hud/GameCanvas.h"
#include "meta/CollectionV2.h"
#include "meta/Deeds.h"
#include "meta/XpV2.h"
#include "packages/vehicle/CarController.h"
#include "services/ServiceBay.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/Analytics/TelemetryState.h"
#include "startup/FirebaseDispatch.h"
#include "state/AdvancedGameManager.h"
#include "state/AudioManager.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/PaidAhead.h"
#include "state/PlayerStats.h"
#include "state/Progress.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarInvestment.h"
#include "state/cars/CarLoader.h"
#include "state/cars/OwnedCar.h"
#include "state/cars/OwnedCars.h"
#include "trading/ShowroomParkingSpots.h"
#include "trading/SpawnBuyers.h"

#include <algorithm>

using namespace Hearthforge;

static constexpr float ProfitSkillMultiplier = 1.01f;
static constexpr int32_t SecondSaleXp = 116; // of a newcomer's first day

// --- to the player -----------------------------------------------------------------------------------------

static bool HasSpot(const EconReason& reason)
{
    ShowroomParkingSpots* showroom = ShowroomParkingSpots::instance.Get();
    if (!showroom || !showroom->IsFull())
        return true;
    Telemetry::InsufficientFunds("capacity", PlayerStats::CarsInGarage() + 1, showroom->UnlockedParkingNbr,
                                 reason);
    GameCanvas::Instance->Show_Warning_Not("Insufficent Parking Spots! Please Purchase More Parking Spots!",
                                           false);
    showroom->CheckAvailableParkingSpotToBuy();
    return false;
}

int32_t CarTrade::ExperienceFor(int32_t price)
{
    return EconomyService::IsV2() ? EconomyService::Profile().xp.buy
                                  : SaturateToInt32(GlobalFunctions::XpMultiplier * float(price));
}

static void GiveExperience(int32_t xp)
{
    if (EconomyService::IsV2())
        return XpV2::Grant(xp);
    AdvancedGameManager::Instance->Get(CollactableType::Experience, xp);
    GameCanvas::Instance->Show_SpendGetExperience(xp);
}

static int32_t CoinsOf(const Price& price)
{
    return price.isInGems ? 0 : price.amount;
}

// The car itself comes last: what is written on it doesn't go back with the save.
static bool Complete(int32_t carId, int32_t cost, const CarTrade::Terms& terms, const CarTrade::Also& also,
                     const Till::Give& take)
{
    const std::string id = OwnedCars::NextId(carId);
    const int32_t coins = CoinsOf(terms.price);
    const auto give = [&] {
        OwnedCar record(id);
        if (coins <= 0)
            record.Set(CarKeys::CostNoCoins, 1);
        if (also)
            also(record);
        if (terms.price.amount > 0 && AdvancedGameManager::Instance)
            GiveExperience(CarTrade::ExperienceFor(coins));
        PlayerStats::RecordCarBought(coins);
        Telemetry::CarAcquired({.carKey = id,
                                .carId = carId,
                                .tier = ShowroomParkingSpots::TelemetryTier(carId),
                                .source = terms.source,
                                .price = coins,
                                .listPrice = terms.listPrice > 0 ? terms.listPrice : cost,
                                .inspected = terms.isInspected,
                                .negotiationRounds = terms.negotiationRounds,
                                .discount = terms.discount,
                                .ownedAfter = PlayerStats::CarsInGarage() + 1,
                                .capacity = ShowroomParkingSpots::TelemetryCapacity()});
        PaidAhead::HasAll();
        take();
    };
    if (terms.price.amount > 0) {
        const EconReason shortage{"car_purchase", CarLoader::KeyFor(carId)};
        return Till::HasEnough(terms.price, shortage) && (!terms.needsSpot || HasSpot(shortage)) &&
               Till::Sell(terms.price, {"car_purchase", std::string(terms.source), id}, give);
    }
    AllOrNothing present;
    give();
    present.Keep();
    return true;
}

bool CarTrade::Buy(SceneObject& car, const Terms& terms, const Also& also)
{
    CarInfoRandomizer& info = *car.Get<CarInfoRandomizer>();
    if (info.isPurchased)
        return false;
    const int32_t coins = CoinsOf(terms.price), cost = coins > 0 ? coins : info.carBuyPrice;
    return Complete(car.Get<CarCustomization>()->CarId, cost, terms, also, [&] {
        info.PutCarOutOfSale();
        OwnedCars::Take(car, cost);
        car.Get<CarCustomization>()->ChangePlateMaterial();
        if (terms.goesToShowroom && ShowroomParkingSpots::instance)
            ShowroomParkingSpots::instance->ParkNewCar(car);
    });
}

bool CarTrade::Buy(const NewCar& car, const Terms& terms, const Also& also)
{
    return Complete(car.carId, car.buyPrice, terms, also, [&] { OwnedCars::Add(car); });
}

SceneObject* CarTrade::BuyNew(int32_t carId, const Prepare& prepare, const Terms& terms, const Also& also)
{
    SceneObject* car = CarLoader::Instantiate(CarLoader::KeyFor(carId), Vec3(0), Quat(1, 0, 0, 0));
    if (!car)
        return nullptr;
    try {
        if (CarController* controller = car->Get<CarController>())
            controller->SetEnabled(false);
        prepare(*car->Get<CarInfoRandomizer>());
        if (Buy(*car, terms, also))
            return car;
    } catch (...) {
        car->Destroy(); // it's nobody's
        throw;
    }
    car->Destroy();
    return nullptr;
}

// --- and from him ------------------------------------------------------------------------------------------

// The publisher chooses a row; newcomers get the most.
static int32_t GemsForSale()
{
    static constexpr int32_t ByLevel[3][6] = {
        {20, 20, 10, 5, 3, 3}, {15, 15, 15, 10, 5, 5}, {15, 15, 15, 15, 10, 10}};
    const int32_t option = FirebaseDispatch::Instance().GetGemRewardOption();
    const int32_t level = Progress::Level();
    const auto& row = ByLevel[option == 0 || option == 1 ? option : 2];
    return level < 6 ? row[level] : option == 0 ? 3 : 5;
}

// None when he can't part with it: two may want it at once, and somebody may work on it.
static std::string IdOf(const SceneObject& car)
{
    const std::string& id = car.Get<CarCustomization>()->CarPrefId;
    return OwnedCars::Has(id) && !ServiceBay::TellIfHeld(&car) ? id : "";
}

std::optional<CarTrade::Sale> CarTrade::Sell(SceneObject& car, const SaleTerms& terms)
{
    const std::string id = IdOf(car);
    if (id.empty() || !Taps::MayDeal())
        return {};
    const bool isV2 = EconomyService::IsV2();
    const int32_t carId = car.Get<CarCustomization>()->CarId;
    const int32_t listed = car.Get<CarInfoRandomizer>()->carSellingPrice;
    const float multiplier = !isV2 && Prefs::Has("carprofit1") ? ProfitSkillMultiplier : 1;
    const int32_t boughtAt = OwnedCar(id).Get(CarKeys::InitialBuyPrice);
    Sale sale{.price = SaturateToInt32(float(terms.price) * multiplier),
              .paid = OwnedCar(id).Has(CarKeys::CostNoCoins) ? 0 : boughtAt,
              .invested = CarInvestment::Of(&car),
              .xp = isV2 ? EconomyService::Profile().xp.sell
                         : SaturateToInt32(GlobalFunctions::XpMultiplier * float(listed) *
                                           FirebaseDispatch::Instance().GetXpMultiplier())};

    AllOrNothing selling;
    AdvancedGameManager& wallet = *AdvancedGameManager::Instance;
    GiveExperience(sale.xp);
    wallet.Get(CollactableType::Money, sale.price, {"car_sale", std::string(terms.how), id});
    sale.gems = isV2 ? 0 : GemsForSale(); // by the level that the sale has just brought
    if (sale.gems > 0)
        wallet.Get(CollactableType::Gems, sale.gems, {"car_bonus", "sale_gems", id});
    CollectionV2::Sold(carId);
    CountersV2::Sale(carId, sale.price, boughtAt);
    PlayerStats::RecordSale(terms.price, boughtAt);
    Deeds::Count(Deeds::CarSold);
    PaidAhead::HasAll();
    Progress::SoldToday.Raise(1);
    Progress::RevenueToday.Raise(terms.price);
    if (Progress::SoldToday.Get() == 2 && Progress::Level() == 0)
        wallet.Get(CollactableType::Experience, SecondSaleXp);
    Telemetry::CarSold({.carKey = id,
                        .carId = carId,
                        .tier = ShowroomParkingSpots::TelemetryTier(carId),
                        .price = sale.price,
                        .listPrice = listed > 0 ? listed : sale.price,
                        .buyPrice = boughtAt,
                        .invested = sale.invested,
                        .negotiationRounds = terms.negotiationRounds,
                        .adBoost = terms.isRaisedByAdvert,
                        .gems = sale.gems,
                        .xp = sale.xp,
                        .channel = terms.how.empty() ? "client" : terms.how});
    GameCanvas::RemoveOwnedCarV2(car);
    selling.Keep();

    // It may have been the last that a buyer could come for.
    if (GameCanvas::Instance && SpawnBuyers::instance && !SpawnBuyers::instance->CanForceBuyer())
        GameCanvas::Instance->Hide_BuyerSpawnInstantBtns();
    if (AudioManager::Instance)
        AudioManager::Instance->Play_SaleSuccess();
    return sale;
}

int32_t CarTrade::ScrapRefund(const CarInfoRandomizer& car)
{
    return SaturateToInt32(RoundHalfToEven(
        float(Economy::ServicesV2::ScrapRefund(EconomyService::Profile(), car.SavedInitialBuyPrice()))));
}

std::optional<int32_t> CarTrade::Scrap(SceneObject& car)
{
    const std::string id = IdOf(car);
    if (id.empty() || !Taps::MayDeal())
        return {};
    const int32_t carId = car.Get<CarCustomization>()->CarId;
    const int32_t paid = car.Get<CarInfoRandomizer>()->SavedInitialBuyPrice();
    const int32_t refund = ScrapRefund(*car.Get<CarInfoRandomizer>());

    AllOrNothing scrapping;
    AdvancedGameManager::Instance->Get(CollactableType::Money, refund, {"car_sale", "scrap", id});
    Telemetry::EconV2Action("scrap", {.carId = carId,
                                      .modelId = Telemetry::ModelIdV2(carId),
                                      .amount = refund,
                                      .currency = "coins",
                                      .value = paid,
                                      .carKey = id});
    TelemetryState::ForgetCar(id);
    GameCanvas::RemoveOwnedCarV2(car);
    scrapping.Keep();
    return refund;
}
