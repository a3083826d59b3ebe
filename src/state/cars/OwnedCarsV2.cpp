#include "state/cars/OwnedCarsV2.h"

#include "economy/MarketCarV2.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarSafety.h"

using Hearthforge::CarInfoRandomizer;

static void PutAt(SceneObject& car, const SceneObject& place)
{
    car.SetPositionAndRotation(place.Position(), Space::Yaw(Space::ToEuler(place.Rotation()).y));
    if (Body* body = car.Get<Body>(); body && CarSafety::TryPutOnGroundHere(car))
        body->SetKinematic(true);
}

SceneObject* OwnedCarsV2::Give(const Economy::MarketCarV2& v2Car, CarTrade::Terms terms,
                               const SceneObject* at, const CarTrade::Also& also)
{
    const auto prepare = [&](CarInfoRandomizer& car) {
        car.ApplyV2Market(v2Car);
        if (at)
            PutAt(car.Object(), *at);
    };
    terms.goesToShowroom = !at;
    return CarTrade::BuyNew(v2Car.model->ourCarId, prepare, terms, also);
}
