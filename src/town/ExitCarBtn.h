// Lets the player out of his car and back in: in the town as himself, in driving scenes as a figure that one
// sees from outside.
#pragma once

#include "engine/core/Component.h"

class CarController;

class ExitCarBtn final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<ExitCarBtn> instance; // the first one; others go

    bool AvatarInsideCar = true;
    Ref<SceneObject> DashboardCanvas, ButtonsCanvas; // of whoever drives
    Ref<SceneObject> GetInCarBtn;
    Ref<SceneObject> onFootControls; // a template

    Ref<CarController> activeCarObject;
    Ref<SceneObject> Character;
    Ref<SceneObject> CharacterUiInstantiated;

    void ToggleExitCar();
    void ExitAvatarFromCar();
    void EnterAvatarInCar();
    void CheckIfOutsideAndEnter();

protected:
    void OnCreated() override;

private:
    void ShowControls(bool ofCar);

    Ref<SceneObject> vehicleCamera; // that went off when he got out
};
