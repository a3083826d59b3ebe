#include "hud/SelectedCar.h"

#include "engine/core/Members.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprites.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "state/NamesV2.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarsInfo.h"

#include <fmt/format.h>

using namespace Hearthforge;

KIND(SelectedCar, Component)
{
    FIELD(name);
    FIELD(picture);
}

void SelectedCar::OnEnabled()
{
    const GameCanvas* hud = GameCanvas::Instance.Get();
    const CarCustomization* car =
        hud && hud->CurrentSelectedCar ? hud->CurrentSelectedCar->Get<CarCustomization>() : nullptr;
    const carInfo* model = car && !car->isTowingCar ? CarsInfo::Row(car->CarId) : nullptr;
    if (name) {
        name->Object().SetActive(model);
        name->SetText(model ? NamesV2::Car(car->CarId) : "");
    }
    if (picture && model)
        picture->SetSprite(Sprites::Named(fmt::format("CarIconsV3/car{}", model->carImage)));
}
