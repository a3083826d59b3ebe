// Films the drag race from the side of the strip: near when the cars are level, from ahead when the player
// leads, from behind when he has fallen back.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class Kelt_IntroCamera;
class Kelt_Player;

class Kelt_Camera final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Kelt_Player> targetPlayer, targetOpponent;
    Ref<Kelt_IntroCamera> introCamera; // on the same object, or none
    bool useIntroCamera = true;
    float maxSpeedForMaxShake = 200; // km/h
    float maxShakeMagnitude = 0.3f;  // metres
    float shakeFrequency = 2;
    float minFOV = 28, maxFOV = 42; // degrees, with the cars far apart and side by side
    float impulseFOV = 1;           // a kick on it, which fades
    float distance = 3;             // metres that the player leads, smoothed
    Vec3 followOffset{0};           // from the player's car

    void SetPlayerTarget(Kelt_Player* target) { targetPlayer = target; }
    void SetOpponentTarget(Kelt_Player* target) { targetOpponent = target; }

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateFrame() override;

private:
    void Follow(float seconds);
    void Zoom(float seconds);
    void Place(float seconds);

    float activeLifeTime = 0; // seconds since the intro
    float currentSpeed = 0;
    float roll = 0; // degrees
};
