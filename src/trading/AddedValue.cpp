#include "trading/AddedValue.h"

#include "base/Rounding.h"
#include "engine/core/SceneObject.h"
#include "state/GlobalFunctions.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/OwnedCar.h"

#include <numeric>

using namespace GlobalFunctions;

namespace {

// What was paid for a service, and the share of the car's price that it brings on top.
float ServiceValue(const OwnedCar& car, const CarKey<int32_t>& paid, float multiplier, int32_t price)
{
    return car.Has(paid) ? (multiplier - 1) * float(price) + float(car.Get(paid)) : 0;
}

template <class Part>
float PartPrice(const std::vector<Part>& parts, int32_t index)
{
    return index >= 0 && size_t(index) < parts.size() ? float(parts[size_t(index)].Price) : 0;
}

float LevelValue(const OwnedCar& car, const CarKey<int32_t>& level, float multiplier, int32_t levelCost)
{
    return multiplier * float(car.Get(level) * levelCost);
}

}

std::array<int32_t, AddedValue::Reasons> AddedValue::Of(const SceneObject& object, int32_t price,
                                                        RemovedSpoiler removed)
{
    const Hearthforge::CarCustomization& custom = *object.Get<Hearthforge::CarCustomization>();
    const OwnedCar car(custom.CarPrefId);
    const auto fitted = [&car](const CarKey<int32_t>& part) { return car.Get(part, -1); };
    const auto tuned = [](float partPrice) { return tuningGarageMultiplier * partPrice; };

    std::array<float, Reasons> values{};
    values[Repair] = repairAddedValueMultiplier * float(car.Get(CarKeys::RepairPaid));
    values[Clean] = ServiceValue(car, CarKeys::CleanPaid, cleaningAddedValueMultiplier, price);
    values[Polish] = ServiceValue(car, CarKeys::PolishPaid, PolishingAddedValueMultiplier, price);
    values[PaintAndRust] =
        ServiceValue(car, CarKeys::PaintAndRustPaid, paintAndRustAddedValueMultiplier, price);
    values[Fuel] = ServiceValue(car, CarKeys::FuelPaid, refuelAddedValueMultiplier, price);
    if (car.Has(CarKeys::BodyColor))
        values[BodyPaint] = (paintAddedValueMultiplier - 1) * float(price) + float(custom.BodyPaintPrice);
    if (fitted(CarKeys::Print) >= 0)
        values[Print] = (printsAddedValueMultiplier - 1) * float(price) +
                        PartPrice(custom.printsCollection, fitted(CarKeys::Print));

    // These three count as the second of their kind, whichever is fitted.
    if (fitted(CarKeys::Wheels) > 0)
        values[Wheels] = tuned(PartPrice(custom.wheelsCollection, 1));
    if (fitted(CarKeys::Sticker) >= 0)
        values[Sticker] = tuned(PartPrice(custom.stickersCollection, 1));
    if (fitted(CarKeys::Spoiler) >= 0 || (removed == RemovedSpoiler::Counts && car.Has(CarKeys::Spoiler)))
        values[Spoiler] = tuned(PartPrice(custom.spoilerCollection, 1));

    values[Engine] = tuned(PartPrice(custom.engineCollection, fitted(CarKeys::Engine)));
    values[Brakes] = LevelValue(car, CarKeys::Brakes, BrakesAddedValueMultiplier, BrakesCost());
    values[Interior] = LevelValue(car, CarKeys::Interior, InteriorAddedValueMultiplier, InteriorCost());
    if (car.Has(CarKeys::IsSuspensionUpgraded))
        values[Suspension] = tuned(float(custom.SuspensionTuningPrice));
    values[TowingHook] = tuned(PartPrice(custom.towingHooksCollection, fitted(CarKeys::TowingHook)));
    values[Hood] = tuned(PartPrice(custom.hoodsCollection, fitted(CarKeys::Hood)));
    values[FrontLip] = tuned(PartPrice(custom.frontLipsCollection, fitted(CarKeys::FrontLip)));
    values[SideSkirts] = tuned(PartPrice(custom.sideSkirtsCollection, fitted(CarKeys::SideSkirts)));
    values[RoofTop] = tuned(PartPrice(custom.roofTopsCollection, fitted(CarKeys::RoofTop)));

    std::array<int32_t, Reasons> whole{};
    for (size_t i = 0; i < Reasons; ++i)
        whole[i] = SaturateToInt32(values[i]);
    return whole;
}

int32_t AddedValue::WorthOf(const SceneObject& car)
{
    const Hearthforge::CarInfoRandomizer& info = *car.Get<Hearthforge::CarInfoRandomizer>();
    const int32_t price = info.SavedBuyPrice();
    const auto added = Of(car, price, RemovedSpoiler::Counts);
    return std::accumulate(added.begin(), added.end(), price < 1 ? info.carNormalPrice : price);
}
