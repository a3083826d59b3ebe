#include "hud/SelectedCar.h"

#include "engine/core/Members.h"
#include "engine/ui/Picture.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "state/NamesV2.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarsInfo.h"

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
    const bool isModel = car && !car->isTowingCar && CarsInfo::Row(car->CarId);
    if (name) {
        name->Object().SetActive(isModel);
        name->SetText(isModel ? NamesV2::Car(car->CarId) : "");
    }
    if (picture && isModel)
        picture->SetSprite(CarsInfo::PictureOf(car->CarId));
}
