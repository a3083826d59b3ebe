// Sets the car that the player drives free. The button is there while the car lies or leans and stands still,
// which puts it back on its wheels, and where he has tried for long and doesn't get away, which takes it to
// the nearest road, or to where he began in a scene that is made for driving.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class CarController;
class Label;

class RepositionPlayerBtn final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> button;
    Ref<Label> text;
    bool isRepoPressed = false; // a moment ago
    float counterForReposition = 0;

    void RepositionPlayer();

protected:
    void OnEnabled() override;
    void OnFrame() override;

private:
    static bool IsStuck(const CarController& car);
    bool IsShutIn(const CarController& car);

    float stuckFor = 0; // seconds
    Vec3 triedFrom{0};
    float triedFor = 0;
    float sincePush = 0;
    bool isShutIn = false;
};
