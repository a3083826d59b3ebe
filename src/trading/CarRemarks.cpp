#include "trading/CarRemarks.h"

#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/OwnedCar.h"
#include "trading/BargainChat.h"

KIND(CarRemarks, Component)
{
    FIELD(washed);
    FIELD(repaired);
    FIELD(painted);
    FIELD(polished);
    FIELD(refuelled);
    FIELD(dirty);
    FIELD(damaged);
    FIELD(rusty);
}

// Of the car's gauges, which go to 10 and, for fuel, to 100.
static constexpr int32_t LikeNew = 1, Plain = 4, NearlyFull = 90;

std::string CarRemarks::About(const Hearthforge::CarInfoRandomizer& car) const
{
    const OwnedCar record(car.Get<Hearthforge::CarCustomization>()->CarPrefId);
    Terms said;
    const auto add = [&said](bool isSeen, const Terms& terms) {
        if (isSeen)
            said.insert(said.end(), terms.begin(), terms.end());
    };
    add(record.Has(CarKeys::CleanPaid) && car.dirty <= LikeNew, washed);
    add(record.Has(CarKeys::RepairPaid) && car.damage <= LikeNew, repaired);
    add(record.Has(CarKeys::PaintAndRustPaid) && car.paintAndRust <= LikeNew, painted);
    add(record.Has(CarKeys::PolishPaid), polished);
    add(record.Has(CarKeys::FuelPaid) && car.carFuel >= NearlyFull, refuelled);
    if (said.empty() && Random::Shared().Below(2) == 0) { // work is always praised, faults are often forgiven
        add(car.dirty >= Plain, dirty);
        add(car.damage >= Plain, damaged);
        add(car.paintAndRust >= Plain, rusty);
    }
    return BargainChat::RandomOfOrDefault(said, "");
}
