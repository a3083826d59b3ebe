#include "services/GarageOccupiedSpot.h"

#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "services/GarageSpot.h"
#include "state/cars/CarCustomization.h"

KIND(Hearthforge::GarageOccupiedSpot, Component) {}

namespace Hearthforge {

void GarageOccupiedSpot::Clear(SceneObject& car)
{
    GarageSpot* garage = GarageSpot::instance.Get();
    const Collider* room =
        garage && garage->GarageOccupiedSpot ? garage->GarageOccupiedSpot->Get<Collider>().Get() : nullptr;
    if (!room || room->ClosestPoint(car.Position()) != car.Position())
        return;
    garage->PlaceCarAtExit(car);
    car.Get<CarCustomization>()->SavePos();
}

}
