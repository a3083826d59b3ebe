#include "trading/ShowroomParkingSpots.h"

#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "packages/vehicle/CarController.h"
#include "state/CarInfoRandomizer.h"
#include "state/CarsInfo.h"

using Hearthforge::CarInfoRandomizer;
using Hearthforge::CarsInfo;

KIND(ShowroomParkingSpots, Component)
{
    FIELD(UnlockedParkingNbr);
}

Ref<ShowroomParkingSpots> ShowroomParkingSpots::instance;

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

std::string_view ShowroomParkingSpots::TelemetryTier(int32_t carId)
{
    const Hearthforge::carInfo* row = CarsInfo::Row(carId);
    return row ? std::string_view("FEDCBA").substr(size_t(row->carTier), 1) : "unknown";
}

int32_t ShowroomParkingSpots::TelemetryCapacity()
{
    return instance ? instance->UnlockedParkingNbr : -1;
}
