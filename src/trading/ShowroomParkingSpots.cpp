#include "trading/ShowroomParkingSpots.h"

#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/prefs/Prefs.h"
#include "packages/vehicle/CarController.h"
#include "state/CarCustomization.h"
#include "state/CarFootprint.h"
#include "state/CarInfoRandomizer.h"
#include "state/CarSafetyWatchdog.h"
#include "state/CarsInfo.h"
#include "state/OwnedCar.h"
#include "trading/ParkingLayout.h"
#include "trading/ParkingSpot.h"

#include <utility>

using Hearthforge::CarCustomization;
using Hearthforge::CarInfoRandomizer;
using Hearthforge::CarsInfo;

KIND(ShowroomParkingSpots, Component)
{
    FIELD(ParkingBuyPopup);
    FIELD(ParkingSpots);
    FIELD(UnlockedParkingNbr);
    FIELD(DealershipOpen);
}

Ref<ShowroomParkingSpots> ShowroomParkingSpots::instance;

void ShowroomParkingSpots::OnCreated()
{
    instance = this;
    Object().GetOrAdd<CarSafetyWatchdog>();
}

void ShowroomParkingSpots::ParkNewCar(SceneObject& car)
{
    if (CarInfoRandomizer* info = car.Get<CarInfoRandomizer>())
        info->PutCarOutOfSale();
    if (CarController* controller = car.Get<CarController>())
        controller->SetEnabled(false);
    if (Body* body = car.Get<Body>())
        body->SetKinematic(true);
    car.SetPosition(Object().Position());
}

void ShowroomParkingSpots::RecoverCar(SceneObject& car)
{
    car.SetPositionAndRotation(Object().Position(), Space::Yaw(Space::ToEuler(car.Rotation()).y));
}

void ShowroomParkingSpots::RemoveOwnedCar(SceneObject& car)
{
    if (CarCustomization* custom = car.Get<CarCustomization>()) {
        custom->assignedSpotId = -1;
        OwnedCar(custom->CarPrefId).Delete(CarKeys::ParkingSpot);
        Prefs::Save();
    }
    RemoveCar(car);
    if (CarInfoRandomizer* info = car.Get<CarInfoRandomizer>())
        info->PutCarOutOfSale();
}

std::vector<SceneObject*> ShowroomParkingSpots::GetOwnedCars() const
{
    std::vector<SceneObject*> cars;
    for (const CarCustomization* custom : Find::All<CarCustomization>()) {
        const CarInfoRandomizer* info = custom->Get<CarInfoRandomizer>();
        if (info && info->isPurchased && !info->isInDragRaceMode && !custom->isTowingCar &&
            !custom->CarPrefId.empty())
            cars.push_back(&custom->Object());
    }
    return cars;
}

float ShowroomParkingSpots::GetRestHeight(const SceneObject& car) const
{
    return CarFootprint::RestHeight(car);
}

std::string_view ShowroomParkingSpots::TelemetryTier(int32_t carId)
{
    const Hearthforge::carInfo* row = CarsInfo::Row(carId);
    return row ? std::string_view("FEDCBA").substr(size_t(row->carTier), 1) : "unknown";
}

int32_t ShowroomParkingSpots::TelemetryCapacity()
{
    return instance ? instance->UnlockedParkingNbr : -1;
}

void ShowroomParkingSpots::ReturnCarToDealership(SceneObject& car)
{
    ParkNewCar(car);
}

void ShowroomParkingSpots::OnCarTeleported(SceneObject& car)
{
    if (CarCustomization* custom = car.Get<CarCustomization>())
        custom->SavePos(true);
}

void ShowroomParkingSpots::OnCarExited(SceneObject& /*car*/) {}

bool ShowroomParkingSpots::IsCarInDealershipArea(const SceneObject& car) const
{
    const CarInfoRandomizer* info = car.Get<CarInfoRandomizer>();
    return info && info->isInDealershipArea;
}

void ShowroomParkingSpots::RemoveCar(SceneObject& car)
{
    std::erase(UpForSaleCars, Ref<SceneObject>(&car));
}

void ShowroomParkingSpots::PutAllCarsOnSale()
{
    for (SceneObject* car : GetOwnedCars())
        if (CarInfoRandomizer* info = car->Get<CarInfoRandomizer>(); info->carSellingPrice > 0) {
            info->PutCarOnSale();
            UpForSaleCars.push_back(car);
        }
}

void ShowroomParkingSpots::PutAllCarsOutOfSale()
{
    for (const Ref<SceneObject>& car : std::exchange(UpForSaleCars, {}))
        if (car)
            car->Get<CarInfoRandomizer>()->PutCarOutOfSale();
}

int32_t ShowroomParkingSpots::TelemetryCarsOnSale()
{
    return instance ? int32_t(instance->UpForSaleCars.size()) : 0;
}

void ShowroomParkingSpots::OnDealershipLoaded(SceneObject* building)
{
    const ParkingLayout* layout = building ? building->GetBelow<ParkingLayout>(true) : nullptr;
    if (!layout)
        return;
    UnlockedParkingNbr = 0;
    for (const Ref<SceneObject>& spot : ParkingSpots) {
        const SceneObject* anchor = layout->GetAnchor(spot->Get<ParkingSpot>()->ParkingId);
        spot->SetActive(anchor);
        if (anchor) {
            spot->SetPositionAndRotation(anchor->Position(), anchor->Rotation());
            ++UnlockedParkingNbr;
        }
    }
}

void ShowroomParkingSpots::RefreshUnlocks() {}
