#include "trading/CarCard.h"

#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprites.h"
#include "hud/HudPart.h"
#include "state/EconomyService.h"
#include "state/NamesV2.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarsInfo.h"
#include "state/cars/OwnedCar.h"
#include "trading/ConditionDial.h"
#include "trading/DamageMarkers.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/Utils.h"

#include <fmt/format.h>

using namespace Hearthforge;

KIND(CarCard, Component)
{
    FIELD(CarTitleTop);
    FIELD(Caryear);
    FIELD(CarHP);
    FIELD(CartitleMileage);
    FIELD(CarTierico);
    FIELD(damageDial);
    FIELD(dirtDial);
    FIELD(paintDial);
    FIELD(fuelDial);
    FIELD(markers);
}

void CarCard::Show(const SceneObject& car, bool isInspected)
{
    const CarInfoRandomizer& info = *car.Get<CarInfoRandomizer>();
    ShowIdentity(car);
    if (EconomyService::IsV2() && info.hasV2State)
        ShowConditionV2(car, isInspected);
    else
        ShowCondition(car, isInspected);
    if (!markers)
        return;
    if (isInspected)
        markers->ShowDamage(info.damage);
    else
        markers->HideAllDamages();
}

void CarCard::ShowIdentity(const SceneObject& car) const
{
    const int32_t carId = car.Get<CarCustomization>()->CarId;
    HudPart::Write(CarTitleTop, NamesV2::Car(carId));
    HudPart::Write(Caryear, fmt::to_string(NamesV2::Year(carId)));
    HudPart::Write(CartitleMileage,
                   Utils::FormatPrice(car.Get<CarInfoRandomizer>()->carMileage, false) + " km");
    const carInfo* model = CarsInfo::Row(carId);
    if (!model)
        return;
    HudPart::Write(CarHP, fmt::format("{} {}", model->HorsePower, Texts::GetOrTerm("HP")));
    if (CarTierico)
        CarTierico->SetSprite(Sprites::Named(
            fmt::format("CarTierIco/carTierIco{}", ShowroomParkingSpots::TelemetryTier(carId))));
}

void CarCard::ShowCondition(const SceneObject& car, bool isInspected) const
{
    const CarInfoRandomizer& info = *car.Get<CarInfoRandomizer>();
    const OwnedCar record(car.Get<CarCustomization>()->CarPrefId);
    const auto show = [&](ConditionDial& dial, const CarKey<int32_t>& service, double served, double part) {
        if (record.Has(service))
            dial.Show(served);
        else if (isInspected)
            dial.Show(part);
        else
            dial.ShowUnknown();
    };
    show(*damageDial, CarKeys::RepairPaid, 0, info.damage / 10.0);
    show(*dirtDial, CarKeys::CleanPaid, 0, info.dirty / 10.0);
    show(*paintDial, CarKeys::PaintAndRustPaid, 0, info.paintAndRust / 10.0);
    show(*fuelDial, CarKeys::FuelPaid, 1, info.carFuel / 100.0);
}

void CarCard::ShowConditionV2(const SceneObject& car, bool isInspected) const
{
    const Economy::CarStateV2& state = car.Get<CarInfoRandomizer>()->v2State;
    if (isInspected)
        damageDial->Show(state.Damage());
    else
        damageDial->ShowUnknown();
    dirtDial->Show(state.dirt);
    paintDial->Show(state.Paint());
    fuelDial->Show(1 - state.fuel);
}
