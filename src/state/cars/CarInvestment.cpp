#include "state/cars/CarInvestment.h"

#include "base/Rounding.h"
#include "engine/core/SceneObject.h"
#include "startup/Analytics/TelemetryState.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/OwnedCar.h"

using Hearthforge::CarCustomization;

// The price of the part that the car has; 0 for one that isn't on offer for it.
template <class Part>
static int64_t PriceOf(const std::vector<Part>& parts, const OwnedCar& car, CarKeys::Whole& key)
{
    const int32_t number = car.Get(key, -1);
    return number >= 0 && size_t(number) < parts.size() ? parts[size_t(number)].Price : 0;
}

int32_t CarInvestment::Of(const SceneObject* car)
{
    const CarCustomization* custom = car ? car->Get<CarCustomization>() : nullptr;
    if (!custom || custom->CarPrefId.empty())
        return 0;
    const OwnedCar owned(custom->CarPrefId);

    int64_t sum = 0;
    if (EconomyService::IsV2()) {
        sum = TelemetryState::CarSpend(custom->CarPrefId);
    } else {
        for (const auto* service : {&CarKeys::RepairPaid, &CarKeys::CleanPaid, &CarKeys::PolishPaid,
                                    &CarKeys::PaintAndRustPaid, &CarKeys::FuelPaid})
            sum += owned.Get(*service);
        if (owned.Has(CarKeys::BodyColor))
            sum += custom->BodyPaintPrice;
    }
    if (owned.Has(CarKeys::IsSuspensionUpgraded))
        sum += custom->SuspensionTuningPrice;
    sum += int64_t(owned.Get(CarKeys::Brakes)) * GlobalFunctions::BrakesCost();
    sum += int64_t(owned.Get(CarKeys::Interior)) * GlobalFunctions::InteriorCost();

    sum += PriceOf(custom->printsCollection, owned, CarKeys::Print);
    sum += PriceOf(custom->wheelsCollection, owned, CarKeys::Wheels);
    sum += PriceOf(custom->stickersCollection, owned, CarKeys::Sticker);
    for (int32_t level = 0; level <= owned.Get(CarKeys::Engine, -1); ++level) // each was paid for
        if (size_t(level) < custom->engineCollection.size())
            sum += custom->engineCollection[size_t(level)].Price;
    if (owned.Get(CarKeys::Neon, -1) >= 0)
        sum += GlobalFunctions::neonPrice();
    sum += PriceOf(custom->spoilerCollection, owned, CarKeys::Spoiler);
    sum += PriceOf(custom->towingHooksCollection, owned, CarKeys::TowingHook);
    sum += PriceOf(custom->hoodsCollection, owned, CarKeys::Hood);
    sum += PriceOf(custom->frontLipsCollection, owned, CarKeys::FrontLip);
    sum += PriceOf(custom->sideSkirtsCollection, owned, CarKeys::SideSkirts);
    sum += PriceOf(custom->roofTopsCollection, owned, CarKeys::RoofTop);
    return SaturateToInt32(double(sum));
}

int32_t CarInvestment::CostOf(const SceneObject* car)
{
    const CarCustomization* custom = car ? car->Get<CarCustomization>() : nullptr;
    const double paid = custom ? OwnedCar(custom->CarPrefId).Get(CarKeys::InitialBuyPrice) : 0;
    return SaturateToInt32(paid + Of(car));
}
