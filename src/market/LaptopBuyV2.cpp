#include "market/LaptopBuyV2.h"

#include "economy/EconomyProfileV2.h"
#include "engine/text/Texts.h"
#include "hud/GameCanvas.h"
#include "market/MarketServiceV2.h"
#include "market/OrdersV2.h"
#include "meta/TutorialV2.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/QorPlayerPref.h"
#include "state/EconomyService.h"
#include "state/Till.h"
#include "state/cars/OwnedCarsV2.h"
#include "ui/notifications/NotificationBand.h"

#include <algorithm>

using Economy::LaptopCarV2;
using Hearthforge::GameCanvas;
using Hearthforge::Till::SellForAdvert;

namespace LaptopBuyV2 {

static constexpr double MostFuelMissing = 0.5; // of a newcomer's car

static constexpr Stored<int32_t> DayKey{"v2_laptop_day", -1};
static constexpr Stored<int32_t> RefreshKey{"v2_laptop_refresh"};
static constexpr Stored<int32_t> MoneyKey{"v2_laptop_money"};
static constexpr Stored<int32_t> BoughtKey{"v2_laptop_bought"}; // a bit for each car, as in the next one
static constexpr Stored<int32_t> AdKey{"v2_laptop_ad"};
static constexpr Stored<bool> WarnedKey{"v2_laptop_warned"}; // before a wanted car went with the list

bool Unlocked()
{
    return EconomyService::IsV2() && TutorialV2::Step() >= TutorialStep::BuySecondCar;
}

// --- today's list ------------------------------------------------------------------------------------------

static void Roll(int32_t day, int32_t refresh)
{
    DayKey.Set(day);
    RefreshKey.Set(refresh);
    MoneyKey.Set(Economy::LaptopCarsV2::MoneyFor(EconomyService::Profile(), EconomyService::Catalog(),
                                                 EconomyService::SaveId(), day, refresh,
                                                 QorPlayerPref::Money.Get()));
    BoughtKey.Set(0);
    AdKey.Set(0);
    WarnedKey.Set(false);
    Prefs::Save();
}

std::vector<LaptopCarV2> Cars()
{
    const int32_t day = MarketServiceV2::Day();
    if (day != DayKey.Get())
        Roll(day, 0);
    return Economy::LaptopCarsV2::List(EconomyService::Profile(), EconomyService::Catalog(),
                                       EconomyService::SaveId(), day, RefreshKey.Get(), MoneyKey.Get());
}

static bool HasBit(const Stored<int32_t>& key, int32_t i)
{
    return (uint32_t(key.Get()) >> (i % 32) & 1) != 0;
}

static void SetBit(const Stored<int32_t>& key, int32_t i)
{
    key.Set(int32_t(uint32_t(key.Get()) | 1u << (i % 32)));
    Prefs::Save();
}

bool Bought(int32_t i)
{
    return HasBit(BoughtKey, i);
}

bool Discounted(int32_t i)
{
    return HasBit(AdKey, i);
}

int32_t PriceNow(const LaptopCarV2& car, int32_t i)
{
    return Discounted(i) ? Economy::LaptopCarsV2::Discounted(EconomyService::Profile(), car.Price())
                         : car.Price();
}

std::optional<int32_t> CheapestPrice()
{
    std::optional<int32_t> cheapest;
    const std::vector<LaptopCarV2> cars = Cars();
    for (int32_t i = 0; i < int32_t(cars.size()); ++i)
        if (!Bought(i))
            cheapest = std::min(cheapest.value_or(INT32_MAX), PriceNow(cars[size_t(i)], i));
    return cheapest;
}

std::optional<int32_t> PriceOfWanted()
{
    if (!Unlocked())
        return {};
    const std::vector<LaptopCarV2> cars = Cars();
    for (int32_t i = 0; i < int32_t(cars.size()); ++i)
        if (!Bought(i) && OrdersV2::AsksFor(cars[size_t(i)].car))
            return PriceNow(cars[size_t(i)], i);
    return {};
}

// --- adverts -----------------------------------------------------------------------------------------------

// An advert takes its time: what was watched for a list that is gone counts for none.
static Hearthforge::Till::Give IfStillToday(const Hearthforge::Till::Give& give)
{
    return [give, day = DayKey.Get(), refresh = RefreshKey.Get()] {
        if (MarketServiceV2::Day() == day && DayKey.Get() == day && RefreshKey.Get() == refresh)
            give();
    };
}

// The car that the special client waits for may not come again: it goes only at the second press.
void Refresh(const Done& done)
{
    if (PriceOfWanted() && !WarnedKey.Get()) {
        WarnedKey.Set(true);
        return NotificationBand::Show(
            Texts::GetOrTerm("Your special client's car is on this list! Press again for new cars."),
            NotificationKind::Error);
    }
    SellForAdvert("market_refresh", IfStillToday([done] {
                      const int32_t count = RefreshKey.Get() + 1;
                      Roll(DayKey.Get(), count);
                      Telemetry::EconV2Action("laptop_refresh", {.n = count});
                      NotificationBand::Show(Texts::Get("V2_LaptopRefreshed", "New cars on the list!"),
                                             NotificationKind::Hint);
                      done();
                  }));
}

static bool IsOffered(const std::vector<LaptopCarV2>& cars, int32_t i)
{
    return i >= 0 && size_t(i) < cars.size() && !Bought(i);
}

void WatchDiscount(int32_t i, const Done& done)
{
    const std::vector<LaptopCarV2> cars = Cars();
    if (!IsOffered(cars, i) || Discounted(i))
        return;
    SellForAdvert("laptop_discount", IfStillToday([done, i, car = cars[size_t(i)]] {
                      if (Bought(i))
                          return;
                      SetBit(AdKey, i);
                      Telemetry::EconV2Action("laptop_discount", {.carId = car.car.model->ourCarId,
                                                                  .modelId = car.car.model->id,
                                                                  .amount = PriceNow(car, i),
                                                                  .currency = "coins",
                                                                  .value = car.Price()});
                      done();
                  }));
}

// --- buying ------------------------------------------------------------------------------------------------

SceneObject* Buy(int32_t i)
{
    const std::vector<LaptopCarV2> cars = Cars();
    if (!IsOffered(cars, i))
        return nullptr;
    const LaptopCarV2& offer = cars[size_t(i)];
    const int32_t price = PriceNow(offer, i);
    Economy::MarketCarV2 delivered = offer.car;
    delivered.ask = price;
    if (TutorialV2::Active())
        delivered.state.fuel = std::min(delivered.state.fuel, MostFuelMissing);
    SceneObject* car = OwnedCarsV2::Give(delivered,
                                         {.source = "laptop",
                                          .price = Hearthforge::Coins(price),
                                          .listPrice = offer.Price(),
                                          .discount = Discounted(i) ? "ad" : "none",
                                          .needsSpot = true},
                                         nullptr, [i](OwnedCar&) {
                                             SetBit(BoughtKey, i);
                                             Telemetry::NextCarMarket = "laptop";
                                         });
    if (!car)
        return nullptr;
    GameCanvas::Instance->ShowCarPurchased(offer.car.model->ourCarId, price);
    NotificationBand::Show(Texts::Get("V2_LaptopDelivered", "Your new car is parked at your office."),
                           NotificationKind::Hint);
    return car;
}

}
