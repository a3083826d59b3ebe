#include "services/tuning/UpgradeRow.h"

#include "engine/core/Members.h"
#include "engine/ui/Button.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "meta/Deeds.h"
#include "services/GarageSpot.h"
#include "state/GlobalFunctions.h"
#include "state/Till.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/OwnedCar.h"
#include "ui/Utils.h"

#include <algorithm>
#include <array>

KIND(Hearthforge::UpgradeRow, Component)
{
    FIELD(sells);
    FIELD(number);
    FIELD(Price);
    FIELD(PriceObj);
    FIELD(SelectedObj);
    FIELD(UpgradedObj);
    FIELD(LaterObj);
    FIELD(BuyBtn);
    OPERATION(Buy);
}

namespace Hearthforge {

namespace {

enum class Stage { Offered, Fitted, Passed, Later };

struct Upgrade {
    const char* item; // of the payment in reports
    const char* done; // said when it is bought
    Stage (*StageOf)(const OwnedCar& record, int32_t number);
    int32_t (*Price)(const CarCustomization& car, int32_t number);
    void (*Fit)(OwnedCar& record, int32_t number);
};

// One level after the other; of the first ones a car may leave some out.
template <const CarKey<int32_t>& key, int32_t firstOffers>
Stage LevelStage(const OwnedCar& record, int32_t level)
{
    const int32_t has = std::max(record.Get(key, -1), -1);
    if (level <= has)
        return level == has ? Stage::Fitted : Stage::Passed;
    return level <= (record.Has(key) ? has + 1 : firstOffers) ? Stage::Offered : Stage::Later;
}

template <const CarKey<int32_t>& key>
void FitLevel(OwnedCar& record, int32_t level)
{
    record.Set(key, level);
}

const std::array<Upgrade, 3> upgrades{{
    {
        .item = "engine",
        .done = "Succesfully upgraded the Engine!",
        .StageOf = LevelStage<CarKeys::Engine, 0>,
        .Price = [](const CarCustomization& car,
                    int32_t level) { return car.engineCollection.at(size_t(level)).Price; },
        .Fit = FitLevel<CarKeys::Engine>,
    },
    {
        .item = "brakes",
        .done = "Succesfully upgraded the Brakes!",
        .StageOf = LevelStage<CarKeys::Brakes, 1>,
        .Price = [](const CarCustomization&, int32_t) { return GlobalFunctions::BrakesCost(); },
        .Fit = FitLevel<CarKeys::Brakes>,
    },
    {
        .item = "interior",
        .done = "Succesfully upgraded the Interior!",
        .StageOf =
            [](const OwnedCar& record, int32_t thing) {
                return record.Has(CarKeys::CabinThings[thing]) ? Stage::Fitted : Stage::Offered;
            },
        .Price = [](const CarCustomization&, int32_t) { return GlobalFunctions::InteriorCost(); },
        .Fit =
            [](OwnedCar& record, int32_t thing) {
                record.Set(CarKeys::Interior, record.Get(CarKeys::Interior) + 1);
                record.Set(CarKeys::CabinThings[thing], 1);
            },
    },
}};

const Upgrade& Sold(const std::string& item)
{
    return *std::ranges::find(upgrades, item, &Upgrade::item);
}

}

void UpgradeRow::UpdatePrices()
{
    const SceneObject* object = CarAt<GarageSpot>();
    if (!object)
        return;
    const CarCustomization& car = *object->Get<CarCustomization>();
    const Upgrade& upgrade = Sold(sells);
    const Stage stage = upgrade.StageOf(OwnedCar(car.CarPrefId), number);
    HudPart::Write(Price, Utils::FormatPrice(upgrade.Price(car, number), false));
    HudPart::Show(PriceObj, stage == Stage::Offered);
    HudPart::Show(SelectedObj, stage == Stage::Fitted);
    HudPart::Show(UpgradedObj, stage == Stage::Passed);
    HudPart::Show(LaterObj, stage == Stage::Later);
    BuyBtn->SetInteractable(stage == Stage::Offered);
}

void UpgradeRow::Buy()
{
    const SceneObject* object = CarAt<GarageSpot>();
    if (!object)
        return;
    const CarCustomization& car = *object->Get<CarCustomization>();
    OwnedCar record(car.CarPrefId);
    const Upgrade& upgrade = Sold(sells);
    if (upgrade.StageOf(record, number) != Stage::Offered)
        return;
    const int32_t price = upgrade.Price(car, number);
    if (!Till::Sell(Coins(price), {"tuning", upgrade.item, car.CarPrefId}, [&] {
            upgrade.Fit(record, number);
            Deeds::Count(Deeds::PartFitted);
            GarageSpot::TelemetryTuningPart(price, false);
        }))
        return;
    GameCanvas::Instance->Show_Warning_Not(upgrade.done, true);
    for (UpgradeRow* each : Object().Parent()->GetAllBelow<UpgradeRow>())
        each->UpdatePrices();
}

}
