#include "state/SaleV2.h"

#include "base/Rounding.h"
#include "economy/EconomyProfileV2.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/AllOrNothing.h"
#include "hud/GameCanvas.h"
#include "meta/CollectionV2.h"
#include "meta/CountersV2.h"
#include "meta/XpV2.h"
#include "startup/Analytics/Telemetry.h"
#include "state/AdvancedGameManager.h"
#include "state/AudioManager.h"
#include "state/EconomyService.h"
#include "state/PlayerStats.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarInvestment.h"
#include "state/cars/OwnedCar.h"
#include "state/cars/OwnedCars.h"
#include "trading/ShowroomParkingSpots.h"

using namespace Hearthforge;

static void Raise(std::string_view key, int32_t amount)
{
    Prefs::SetInt(key, SaturateToInt32(double(Prefs::GetInt(key)) + amount));
}

bool SaleV2::Complete(SceneObject& car, int32_t price, std::string_view how)
{
    const CarCustomization& custom = *car.Get<CarCustomization>();
    const CarInfoRandomizer& info = *car.Get<CarInfoRandomizer>();
    const std::string id = custom.CarPrefId;
    if (!OwnedCars::Has(id))
        return false;
    const int32_t carId = custom.CarId;
    const int32_t buyPrice = OwnedCar(id).Get(CarKeys::InitialBuyPrice);
    const int32_t xp = EconomyService::Profile().xp.sell;

    AllOrNothing sale;
    AdvancedGameManager::Instance->Get(CollactableType::Money, price, {"car_sale", std::string(how), id});
    XpV2::Grant(xp);
    CollectionV2::Sold(carId);
    CountersV2::Sale(carId, price, buyPrice);
    Raise("CarsSold", 1);
    PlayerStats::RecordSale(price, buyPrice);
    Raise("CarsSoldToday", 1);
    Raise("CarsTotalPriceToday", price);
    Telemetry::CarSold({.carKey = id,
                        .carId = carId,
                        .tier = ShowroomParkingSpots::TelemetryTier(carId),
                        .price = price,
                        .listPrice = info.carSellingPrice > 0 ? info.carSellingPrice : price,
                        .buyPrice = buyPrice,
                        .invested = CarInvestment::Of(&car),
                        .xp = xp,
                        .channel = how});
    GameCanvas::RemoveOwnedCarV2(car);
    sale.Keep();

    if (GameCanvas::Instance)
        GameCanvas::Instance->UpdateStatus();
    if (AudioManager::Instance)
        AudioManager::Instance->Play_SaleSuccess();
    return true;
}
