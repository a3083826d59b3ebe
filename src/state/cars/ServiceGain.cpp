// What the services do to a car, and how much more it is worth to its owner then. The second economy tries it
// on a copy of the car's condition, the first on the record, which has its old values back afterwards.
#include "base/Rounding.h"
#include "economy/EconomyProfileV2.h"
#include "economy/ServicesV2.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/AllOrNothing.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/OwnedCar.h"
#include "trading/AddedValue.h"

#include <algorithm>

namespace Hearthforge {

void CarInfoRandomizer::Record(OwnedCar& owned, Service service) const
{
    switch (service) {
    case Service::Fuel:
        return owned.Set(CarKeys::FuelPaid, GlobalFunctions::refuellingCost * (100 - carFuel));
    case Service::Wash:
        return owned.Set(CarKeys::CleanPaid, dirty * GlobalFunctions::cleaningCost);
    case Service::Polish:
        return owned.Set(CarKeys::PolishPaid, SaturateToInt32(carNormalPrice * 0.003));
    case Service::Repair:
        return owned.Set(CarKeys::RepairPaid,
                         SaturateToInt32(CatalogPrice() * 0.01 + damage * GlobalFunctions::repairCost));
    case Service::SpotFix:
    case Service::Respray:
        return owned.Set(CarKeys::PaintAndRustPaid, paintAndRust * GlobalFunctions::PaintAndRustCost);
    }
}

// Nobody paints over mud, and only a car that was none too bad before gains more than its condition.
void CarInfoRandomizer::Work(Economy::CarStateV2& state, Service service) const
{
    switch (service) {
    case Service::Fuel:
        state.fuel = 0;
        break;
    case Service::Wash:
        state.dirt = 0;
        break;
    case Service::Polish:
        break; // it only shines
    case Service::Repair:
        state.SetDamage(0);
        break;
    case Service::SpotFix:
        state.SetPaint(0);
        break;
    case Service::Respray:
        state.SetPaint(0);
        state.dirt = 0;
        if (!v2IsWreck)
            state.bonus = std::max(state.bonus,
                                   Economy::ServicesV2::FullRepaintBonus(EconomyService::Profile(), v2Max));
        break;
    }
}

void CarInfoRandomizer::ApplyV2Service(Service service)
{
    ApplyV2Job([this, service](Economy::CarStateV2& state) { Work(state, service); });
}

int32_t CarInfoRandomizer::V2ValueAfter(std::initializer_list<Service> services) const
{
    Economy::CarStateV2 then = v2State;
    for (const Service service : services)
        Work(then, service);
    return V2Value(then);
}

int32_t CarInfoRandomizer::GainOf(Service service, const RecordChange& also)
{
    if (hasV2State && EconomyService::IsV2()) {
        RefreshV2Value();
        return V2ValueAfter({service}) - carRealPriceGold;
    }
    const int32_t before = AddedValue::WorthOf(Object());
    AllOrNothing trial;
    OwnedCar owned = Owned();
    Record(owned, service);
    if (also)
        also(owned);
    return AddedValue::WorthOf(Object()) - before;
}

}
