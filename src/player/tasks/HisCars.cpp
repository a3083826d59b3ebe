#include "player/tasks/HisCars.h"

#include "engine/core/SceneObject.h"
#include "player/HeroPlayerScript.h"
#include "services/ServiceBay.h"
#include "services/TimedJob.h"
#include "startup/QorPlayerPref.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"
#include "town/TowingScript.h"
#include "trading/ShowroomParkingSpots.h"

#include <algorithm>

namespace Hearthforge {

HisCars::Cars HisCars::All()
{
    const ShowroomParkingSpots* yard = ShowroomParkingSpots::instance.Get();
    return yard ? yard->GetOwnedCars() : Cars();
}

HisCars::Cars HisCars::AtHome()
{
    return Only(All(), [](const SceneObject* car) { return ShowroomParkingSpots::IsAtYard(*car); });
}

HisCars::Cars HisCars::InTown()
{
    return Only(All(), [](const SceneObject* car) { return !ShowroomParkingSpots::IsAtYard(*car); });
}

HisCars::Cars HisCars::Unsold()
{
    return Only(AtHome(), [](const SceneObject* car) {
        return !ShowroomParkingSpots::instance->HasPrice(*car) && !car->Get<CarInfoRandomizer>()->isOnSale &&
               CanDrive(car);
    });
}

HisCars::Cars HisCars::Only(Cars cars, const std::function<bool(const SceneObject* car)>& isMeant)
{
    std::erase_if(cars, std::not_fn(isMeant));
    return cars;
}

float HisCars::Away(const SceneObject* place)
{
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    const SceneObject* driven = TowingScript::BroughtCar(); // he himself stands where he got in
    const SceneObject* here = driven || !hero ? driven : &hero->Object();
    return here ? glm::distance(here->Position(), place->Position()) : 0;
}

SceneObject* HisCars::Nearest(const Cars& cars)
{
    return cars.empty() ? nullptr : *std::ranges::min_element(cars, {}, Away);
}

// A wreck is left out while he can't pay the mechanic: there is nothing that he can do about it.
SceneObject* HisCars::Beside(const Cars& cars)
{
    return Nearest(Only(cars, [](const SceneObject* car) {
        return Away(car) <= InSight &&
               !(IsWreck(car) && ServicePrices::Repair(car) > QorPlayerPref::Money.Get());
    }));
}

bool HisCars::IsWreck(const SceneObject* car)
{
    return car->Get<CarInfoRandomizer>()->rustEnable;
}

bool HisCars::CanDrive(const SceneObject* car)
{
    return !IsWreck(car) && !ServiceBay::Holding(car);
}

// A tank is empty when all of its fuel is missing. In the first economy none runs dry.
bool HisCars::IsEmpty(const SceneObject* car)
{
    return ServicePrices::IsV2(car) && car->Get<CarInfoRandomizer>()->v2State.fuel >= 1;
}

const TimedJob* HisCars::JobOn(const SceneObject* car)
{
    for (ServiceBay* bay : ServiceBay::All())
        if (const TimedJob* job = bay->Job(); job && job->HeldCar() == car)
            return job;
    return nullptr;
}

}
