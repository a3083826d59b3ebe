// The cars that are for sale. The list begins empty with each start; a car's price stays in its record, and
// puts it on the list again when the dealership opens.
#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "startup/Analytics/Telemetry.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarsInfo.h"
#include "trading/BuyerPutOnSale.h"
#include "trading/ParkingSpot.h"
#include "trading/ShowroomParkingSpots.h"
#include "trading/SpawnBuyers.h"

#include <algorithm>

using Hearthforge::CarCustomization;
using Hearthforge::CarInfoRandomizer;
using Hearthforge::CarsInfo;
using Hearthforge::GameCanvas;

MEMBERS(ShowroomParkingSpots)
{
    FIELD(noFreeSpotOnSale);
}

static void Tell(const char* message)
{
    if (GameCanvas::Instance)
        GameCanvas::Instance->Show_Warning_Not(message, false);
}

void ShowroomParkingSpots::AddCar(SceneObject& car)
{
    UpForSaleCars.push_back(&car);
}

bool ShowroomParkingSpots::RemoveCar(const SceneObject& car)
{
    const auto found = std::ranges::find(UpForSaleCars, &car, &Ref<SceneObject>::Get);
    if (found == UpForSaleCars.end())
        return false;
    UpForSaleCars.erase(found);
    return true;
}

void ShowroomParkingSpots::CompactNulls()
{
    std::erase(UpForSaleCars, nullptr);
}

bool ShowroomParkingSpots::PrepareCarForSale(SceneObject& car, bool prompt)
{
    if (!IsEligible(car))
        return true;
    if (!IsCarInDealershipArea(car)) {
        if (prompt)
            Tell("Bring the car to your dealership to put it on sale!");
        return false;
    }
    if (GetSpotOf(car))
        return true;
    if (ParkingSpot* spot = FindNearestFreeSpot(car.Position(), &car, true)) {
        Park(car, spot);
        return true;
    }
    if (prompt && noFreeSpotOnSale == NoFreeSpotOnSale::OpenBuySpotPopup)
        CheckAvailableParkingSpotToBuy();
    if (prompt && noFreeSpotOnSale == NoFreeSpotOnSale::BlockWithMessage)
        Tell("No free parking spot for this car!");
    return noFreeSpotOnSale == NoFreeSpotOnSale::SellInPlace;
}

bool ShowroomParkingSpots::HasPrice(const SceneObject& car) const
{
    return car.Get<CarInfoRandomizer>()->carSellingPrice > 0 && IsCarInDealershipArea(car);
}

void ShowroomParkingSpots::PutAllCarsOnSale()
{
    bool isAnyLeftOut = false;
    for (SceneObject* car : GetOwnedCars()) {
        CarInfoRandomizer& info = *car->Get<CarInfoRandomizer>();
        if (!HasPrice(*car) || info.isOnSale || info.isInCar)
            continue;
        if (!PrepareCarForSale(*car, false)) {
            isAnyLeftOut = true;
            continue;
        }
        if (const int32_t least = BuyerPutOnSale::LeastForNewcomer(*car); info.carSellingPrice < least)
            info.SaveCarSalePrice(least); // he has worked on it since he chose the price
        info.PutCarOnSale();
        Telemetry::CarListed(car->Get<CarCustomization>()->CarPrefId, info.carSellingPrice,
                             info.SavedInitialBuyPrice(), -1, 0);
        AddCar(*car);
        if (SpawnBuyers::instance)
            SpawnBuyers::instance->SpawnBuyerForCar(*car);
    }
    if (SpawnBuyers::instance)
        SpawnBuyers::instance->SpawnBuyer(); // also for what was listed while it was closed
    if (isAnyLeftOut && noFreeSpotOnSale == NoFreeSpotOnSale::OpenBuySpotPopup)
        CheckAvailableParkingSpotToBuy();
    else if (isAnyLeftOut)
        Tell("No free parking spot for some of your cars!");
}

void ShowroomParkingSpots::PutAllCarsOutOfSale()
{
    for (SceneObject* car : GetOwnedCars()) {
        CarInfoRandomizer& info = *car->Get<CarInfoRandomizer>();
        if (HasPrice(*car) && info.isOnSale) {
            RemoveCar(*car);
            info.PutCarOutOfSale();
        }
    }
}

// --- for reports -------------------------------------------------------------------------------------------

std::string_view ShowroomParkingSpots::TelemetryTier(int32_t carId)
{
    const Hearthforge::carInfo* row = CarsInfo::Row(carId);
    return row ? std::string_view("FEDCBA").substr(size_t(row->carTier), 1) : "unknown";
}

int32_t ShowroomParkingSpots::TelemetryCapacity()
{
    return instance ? instance->UnlockedParkingNbr : -1;
}

int32_t ShowroomParkingSpots::TelemetryCarsOnSale()
{
    return instance ? int32_t(std::ranges::count_if(instance->UpForSaleCars, &Ref<SceneObject>::Get)) : 0;
}
