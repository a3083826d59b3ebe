#include "state/cars/OwnedCarsV2.h"

#include "economy/MarketCarV2.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/prefs/AllOrNothing.h"
#include "packages/vehicle/CarController.h"
#include "startup/Analytics/Telemetry.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarLoader.h"
#include "state/cars/CarSafety.h"
#include "state/cars/OwnedCars.h"
#include "trading/ShowroomParkingSpots.h"

using Hearthforge::CarCustomization;
using Hearthforge::CarInfoRandomizer;

static void PutAt(SceneObject& car, const SceneObject& place)
{
    car.SetPositionAndRotation(place.Position(), Space::Yaw(Space::ToEuler(place.Rotation()).y));
    if (Body* body = car.Get<Body>(); body && CarSafety::TryPutOnGroundHere(car))
        body->SetKinematic(true);
}

static void HandOver(SceneObject& car, const Economy::MarketCarV2& v2Car, const OwnedCarsV2::Terms& terms,
                     const SceneObject* at)
{
    const int32_t carId = v2Car.model->ourCarId;
    CarInfoRandomizer* info = car.Get<CarInfoRandomizer>();
    info->ApplyV2Market(v2Car);
    if (CarController* controller = car.Get<CarController>())
        controller->SetEnabled(false);
    const std::string id = OwnedCars::Take(car, info->carBuyPrice);

    info->PutCarOutOfSale();
    if (at)
        PutAt(car, *at);
    else if (ShowroomParkingSpots::instance)
        ShowroomParkingSpots::instance->ParkNewCar(car);

    Telemetry::CarAcquired({.carKey = id,
                            .carId = carId,
                            .tier = ShowroomParkingSpots::TelemetryTier(carId),
                            .source = terms.source,
                            .price = terms.paid,
                            .listPrice = terms.listPrice > 0 ? terms.listPrice : info->carBuyPrice,
                            .discount = terms.discount,
                            .ownedAfter = int32_t(OwnedCars::Ids().size()),
                            .capacity = ShowroomParkingSpots::TelemetryCapacity()});
}

SceneObject* OwnedCarsV2::Give(const Economy::MarketCarV2& v2Car, const Terms& terms, const SceneObject* at)
{
    SceneObject* car =
        CarLoader::Instantiate(CarLoader::KeyFor(v2Car.model->ourCarId), Vec3(0), Quat(1, 0, 0, 0));
    if (!car)
        return nullptr;
    try {
        AllOrNothing giving;
        HandOver(*car, v2Car, terms, at);
        giving.Keep();
    } catch (...) {
        car->Destroy(); // it's nobody's
        throw;
    }
    return car;
}
