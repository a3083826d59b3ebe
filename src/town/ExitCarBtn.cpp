/*
 * Switches the player between driving and walking. ExitAvatarFromCar and EnterAvatarInCar mirror
 * each other: they flip AvatarInsideCar, swap the screen controls through ShowControls and stop or
 * start the active car. The figure and the switched-off camera are kept between the two, so that
 * getting in can undo what getting out did. Both need an active player car and otherwise change
 * neither the flag nor the controls.
 */
#include "town/ExitCarBtn.h"

#include "engine/audio/Audio.h"
#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/DrivingCamera.h"

KIND(ExitCarBtn, Component)
{
    FIELD(DashboardCanvas);
    FIELD(ButtonsCanvas);
    FIELD(GetInCarBtn);
    FIELD(onFootControls);
    OPERATION(ToggleExitCar);
    OPERATION(ExitAvatarFromCar);
    OPERATION(EnterAvatarInCar);
    OPERATION(CheckIfOutsideAndEnter);
}

Ref<ExitCarBtn> ExitCarBtn::instance;

void ExitCarBtn::OnCreated()
{
    if (instance && instance != this) {
        Object().Destroy();
        return;
    }
    instance = this;
    Clock::SetScale(1);
    Audio::SetListenerVolume(1);
}

void ExitCarBtn::ToggleExitCar()
{
    if (!AvatarInsideCar)
        EnterAvatarInCar();
    else if (Hearthforge::GameCanvas::Instance)
        Hearthforge::GameCanvas::Instance->ExitCar();
}

void ExitCarBtn::ShowControls(bool ofCar)
{
    HudPart::Show(DashboardCanvas, ofCar);
    HudPart::Show(ButtonsCanvas, ofCar);
    HudPart::Show(GetInCarBtn, !ofCar);
    // The old controls go first in both directions, so that a repeated call does not stack a
    // second copy on the screen.
    if (CharacterUiInstantiated)
        CharacterUiInstantiated->Destroy();
    if (!ofCar && onFootControls)
        CharacterUiInstantiated = onFootControls->Instantiate();
}

void ExitCarBtn::ExitAvatarFromCar()
{
    activeCarObject = CarController::ActivePlayerCar;
    if (!activeCarObject || !AvatarInsideCar)
        return;
    AvatarInsideCar = false;
    // The camera object is kept, since EnterAvatarInCar turns this same one on again.
    if (DrivingCamera::Active) {
        vehicleCamera = &DrivingCamera::Active->Object();
        vehicleCamera->SetActive(false);
    }
    ShowControls(false);
    const int32_t number = Prefs::GetInt("currentSelectedCharacter");
    // The offset is in world axes and does not turn with the car: a car at (10, 0, 20) puts the
    // figure at (13.5, 0.1, 21.5). If there is no template for the number, no figure appears, but
    // the car is still stopped below.
    if (const SceneObject* figure = Content::Template("character" + std::to_string(number)))
        Character = figure->Instantiate(activeCarObject->Object().Position() + Vec3(3.5f, 0.1f, 1.5f),
                                        Quat(1, 0, 0, 0));
    activeCarObject->KillEngine();
    activeCarObject->canControl = false;
}

void ExitCarBtn::EnterAvatarInCar()
{
    activeCarObject = CarController::ActivePlayerCar;
    if (!activeCarObject)
        return;
    AvatarInsideCar = true;
    if (Character)
        Character->Destroy();
    ShowControls(true);
    HudPart::Show(vehicleCamera, true);
    activeCarObject->StartEngine();
    activeCarObject->canControl = true;
}

void ExitCarBtn::CheckIfOutsideAndEnter()
{
    if (!AvatarInsideCar)
        EnterAvatarInCar();
}
