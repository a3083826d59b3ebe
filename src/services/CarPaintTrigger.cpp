/*
 * Opens and closes the paint page for the car in the bay. StartPainting takes the car in and shows
 * the page; ExitCarFromPaintShop hides it again. Both go through ShowPage, which switches the
 * cameras, the page and the HUD together so that they cannot disagree.
 */
#include "services/CarPaintTrigger.h"

#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "meta/Deeds.h"
#include "services/FreeLookCarCamera.h"
#include "state/AdvancedGameManager.h"
#include "state/cars/CarInfoRandomizer.h"

KIND(Hearthforge::CarPaintTrigger, Hearthforge::ServiceBay)
{
    FIELD(CarGarageSpot);
    FIELD(CarExitSpot);
    FIELD(CharacterExitSpot);
    FIELD(PaintCamera);
    FIELD(PaintTuningPopup);
    FIELD(CarPainter);
    FIELD(SmokeSteam);
}

namespace Hearthforge {

Ref<CarPaintTrigger> CarPaintTrigger::instance;

void CarPaintTrigger::OnCreated()
{
    instance = this;
    HudPart::Show(SmokeSteam, false);
}

SceneObject* CarPaintTrigger::PaidAt(std::string_view deed) const
{
    // Null for any other deed, and also for paint while the bay is empty.
    return deed == Deeds::Paint && currentCar ? CarPainter.Get() : nullptr;
}

void CarPaintTrigger::OnCarCame(CarInfoRandomizer& car)
{
    if (car.isInCar) // not one that was left here the day before
        GameCanvas::Instance->Show_Warning_Not("carPaintTechnician", true);
}

void CarPaintTrigger::StartPainting()
{
    if (!currentCar)
        return GameCanvas::Instance->Show_Warning_Not("Please place the car on the painting spot.", false);
    // The car is taken in before the page opens, because ShowPage aims the camera at currentCar.
    TakeIn();
    ShowPage(true);
}

void CarPaintTrigger::ExitCarFromPaintShop()
{
    GameCanvas::Instance->ResetPlayerTouch();
    ShowPage(false);
}

// The main camera is shown exactly when the paint camera is not. PaintCamera must be set, since it
// is dereferenced here, whereas a missing game manager only leaves the main camera as it is.
void CarPaintTrigger::ShowPage(bool isShown)
{
    if (AdvancedGameManager::Instance)
        HudPart::Show(AdvancedGameManager::Instance->CameraMain, !isShown);
    HudPart::Show(PaintCamera, isShown);
    if (FreeLookCarCamera* eye = PaintCamera->Get<FreeLookCarCamera>())
        eye->SetCameraTarget(currentCar.Get());
    HudPart::Show(PaintTuningPopup, isShown);
    GameCanvas::Instance->SetTuningHudHidden(isShown);
}

}
