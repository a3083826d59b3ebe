// Puts the car that the player drives back on its wheels. The button is there while the car lies or leans and
// stands still.
#pragma once

#include "engine/core/Component.h"

class CarController;

class RepositionPlayerBtn final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> button;
    bool isRepoPressed = false; // a moment ago
    float counterForReposition = 0;

    void RepositionPlayer();

protected:
    void OnFrame() override;

private:
    static bool IsStuck(const CarController& car);

    float stuckFor = 0; // seconds
};
