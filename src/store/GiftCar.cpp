#include "store/GiftCar.h"

#include "economy/CarCatalogV2.h"
#include "economy/SeededRandom.h"
#include "hud/GameCanvas.h"
#include "market/MarketServiceV2.h"
#include "state/EconomyService.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarsInfo.h"
#include "state/cars/OwnedCars.h"
#include "state/cars/OwnedCarsV2.h"

using namespace Hearthforge;

static void WriteDown(int32_t carId, int32_t price, const CarTrade::Terms& terms)
{
    CarTrade::Buy({.carId = carId,
                   .buyPrice = price,
                   .damage = 1,
                   .dirt = 1,
                   .paintAndRust = 1,
                   .fuel = 50,
                   .mileage = 99999},
                  terms);
}

void GiftCar::Give(int32_t carId, std::string_view source)
{
    const CarTrade::Terms terms{.source = source, .goesToShowroom = true};
    const auto prepare = [](CarInfoRandomizer& car) { car.RandomizeCarInfo(); };
    if (GameCanvas::Instance && CarTrade::BuyNew(carId, prepare, terms))
        return;
    const carInfo* row = CarsInfo::Row(carId);
    WriteDown(carId, row ? row->CarPrice : 0, terms);
}

std::optional<Economy::MarketCarV2> GiftCar::DrawnV2(std::string_view modelId, std::string_view seed)
{
    const Economy::CarModelDefV2* model = Economy::CarCatalogV2::FindById(EconomyService::Catalog(), modelId);
    if (!model || !model->Usable())
        return std::nullopt;
    Economy::SeededRandom random(
        Economy::MarketV2::Seed(EconomyService::SaveId(), MarketServiceV2::Day(), seed));
    return Economy::MarketV2::SpawnNormal(EconomyService::Profile(), *model, random);
}

void GiftCar::GiveV2(std::string_view modelId, std::string_view source, std::string_view seed)
{
    if (const std::optional<Economy::MarketCarV2> car = DrawnV2(modelId, seed))
        GiveV2(*car, source);
}

void GiftCar::GiveV2(const Economy::MarketCarV2& car, std::string_view source)
{
    if (!OwnedCarsV2::Give(car, {.source = source}))
        WriteDown(car.model->ourCarId, car.ask, {.source = source});
}

void GiftCar::GiveCheapest(std::string_view source)
{
    if (EconomyService::IsV2())
        GiveV2("aldren_regent", source, source);
    else
        Give(0, source);
}
