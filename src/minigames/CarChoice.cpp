#include "minigames/CarChoice.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "hud/HudPart.h"
#include "packages/vehicle/CarController.h"
#include "state/NamesV2.h"
#include "state/cars/CarsInfo.h"
#include "state/cars/OwnedCars.h"

KIND(CarChoice, Component)
{
    FIELD(OwnedCarPrefab);
    FIELD(NoMyCarsPrefab);
    FIELD(ContentMyCars);
}

void CarChoice::Clear(const SceneObject& rows)
{
    rows.ForEachChild([](SceneObject& row) { row.Destroy(); });
}

void CarChoice::ShowCar(const SceneObject& row, int32_t carId)
{
    row.FindBelow("CarIco")->Get<Picture>()->SetSprite(Hearthforge::CarsInfo::PictureOf(carId));
    row.FindBelow("CarNameTxt")->Get<Label>()->SetText(NamesV2::Car(carId));
}

void CarChoice::ShowMyCars()
{
    MyGarageCarsArray = OwnedCars::Ids();
    HudPart::Show(NoMyCarsPrefab, MyGarageCarsArray.empty());
    Clear(*ContentMyCars);
    for (const std::string& id : MyGarageCarsArray) {
        const int32_t carId = OwnedCars::ModelOf(id);
        if (!TakesPart(carId))
            continue;
        SceneObject* row = OwnedCarPrefab->Instantiate(ContentMyCars.Get());
        ShowCar(*row, carId);
        SetUpRow(*row, id);
    }
}

void CarChoice::Close()
{
    if (CarController* car = CarController::ActivePlayerCar.Get())
        car->GoOn();
    Object().SetActive(false);
}
