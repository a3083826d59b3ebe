// Puts the player at the wheel where a driving scene begins, or lets the scene's meeting of players do it.
//
// A scene that can't give him a car leads back to the town; a car that falls out of it comes back to its
// start.
#pragma once

#include "engine/core/Component.h"
#include "startup/QorPlayerPref.h"

#include <vector>

class CarController;

class SpawnLevel final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<SpawnLevel> instance;

    std::vector<Ref<SceneObject>> SpawnPoints; // one of them, by chance
    Ref<SceneObject> drivingCamera;
    Ref<SceneObject> drivingHud;
    Ref<SceneObject> multiplayer; // that brings players together
    Ref<SceneObject> minimap;

    Ref<SceneObject> SpawnPoint;
    Ref<SceneObject> car_container; // the player's car when he is alone...
    Ref<SceneObject> newVehicle;    // ...and among others
    GameplayType gameplayType = GameplayType::Dealership;
    float RandomXPoint = 0;

    void OnEnableStart();
    void SpawnCar(); // among others

    // For buttons.
    void RepositionToStart();
    void RepositionCharacter();
    void DelayReposition();
    void ResetRigidbodyDelayed();

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

private:
    SceneObject* PlayersCar() const { return (car_container ? car_container : newVehicle).Get(); }
    SceneObject* MakeCar();
    Routine StartLevel();
    void TakeWheel();
    void ShowCamera(CarController& car) const;
    void ReleaseBody();
    void GoHome();
};
