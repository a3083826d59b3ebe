#include "trading/CarValueGain.h"

#include "engine/core/Members.h"
#include "hud/HudPart.h"
#include "state/EconomyService.h"
#include "state/cars/CarInfoRandomizer.h"
#include "trading/AddedValue.h"
#include "ui/Utils.h"

KIND(CarValueGain, Component)
{
    FIELD(CarRepairDamageTxt);
    FIELD(CarCleanTxt);
    FIELD(CarPolishTxt);
    FIELD(CarPaintAndRustTxt);
    FIELD(CarRefuellingTxt);
    FIELD(CarBodyPaintTxt);
    FIELD(CarPrintTxt);
    FIELD(CarNewWheelsTxt);
    FIELD(CarStickersUpgrade);
    FIELD(CarEngineUpgrade);
    FIELD(CarBrakesTxt);
    FIELD(CarInteriorTxt);
    FIELD(CarSuspensionUpgrade);
    FIELD(CarSpoilerUpgrade);
    FIELD(CarTowingHookTxt);
    FIELD(CarHoodTxt);
    FIELD(CarFrontLipTxt);
    FIELD(CarSideSkirtsTxt);
    FIELD(CarRoofTopTxt);
    FIELD(nothing);
}

void CarValueGain::Show(const SceneObject& car)
{
    Object().SetActive(!EconomyService::IsV2()); // there a car's worth is no such sum
    using namespace AddedValue;
    const struct {
        Reason reason;
        const Ref<Label>& amount;
    } rows[] = {
        {Repair, CarRepairDamageTxt},
        {Clean, CarCleanTxt},
        {Polish, CarPolishTxt},
        {PaintAndRust, CarPaintAndRustTxt},
        {Fuel, CarRefuellingTxt},
        {BodyPaint, CarBodyPaintTxt},
        {Print, CarPrintTxt},
        {Wheels, CarNewWheelsTxt},
        {Sticker, CarStickersUpgrade},
        {Engine, CarEngineUpgrade},
        {Brakes, CarBrakesTxt},
        {Interior, CarInteriorTxt},
        {Suspension, CarSuspensionUpgrade},
        {Spoiler, CarSpoilerUpgrade},
        {TowingHook, CarTowingHookTxt},
        {Hood, CarHoodTxt},
        {FrontLip, CarFrontLipTxt},
        {SideSkirts, CarSideSkirtsTxt},
        {RoofTop, CarRoofTopTxt},
    };
    const auto values = Of(car, car.Get<Hearthforge::CarInfoRandomizer>()->carNormalPrice);
    bool hasAny = false;
    for (const auto& [reason, amount] : rows) {
        HudPart::Write(amount, "+" + Utils::FormatPrice(values[reason], false));
        if (amount)
            amount->Object().Parent()->SetActive(values[reason] != 0);
        hasAny |= values[reason] != 0;
    }
    HudPart::Show(nothing, !hasAny);
}
