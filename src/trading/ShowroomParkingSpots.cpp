#include "trading/ShowroomParkingSpots.h"

#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/prefs/Prefs.h"
#include "packages/vehicle/CarController.h"
#include "state/CarCustomization.h"
#include "state/CarInfoRandomizer.h"
#include "state/CarSafetyWatchdog.h"
#include "state/CarsInfo.h"
#include "state/OwnedCar.h"

using Hearthforge::CarCustomization;
using Hearthforge::CarInfoRandomizer;
using Hearthforge::CarsInfo;

KIND(ShowroomParkingSpots, Component)
{
    FIELD(UnlockedParkingNbr);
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

float ShowroomParkingSpots::GetRestHeight(const SceneObject& /*car*/) const
{
    return 0.5f;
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
