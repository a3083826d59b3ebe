// The person who sells a car at the roadside: turns to whoever talks to him, and back afterwards.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <string>

class Animator;

namespace Hearthforge {

class CarSellerScript final : public Component {
    MEMBERS_BY_NAME

public:
    std::string Name;
    bool isFemale = false;
    bool hasSoldCar = false;
    Ref<Animator> animator;

    void Talk();
    void Leave(); // closes the shop of things

    void RememberFacing(); // he looks there when nobody talks to him
    void StartRotation();  // to the player
    void ResetToInitialRotation();
    void ResetToInitialRotationInstant();

protected:
    void OnEnabled() override;
    void OnFrame() override;

private:
    void TurnTo(const Quat& rotation);

    bool isRotating = false;
    float rotationTime = 0; // seconds since he began to turn
    Quat initialRotation{1, 0, 0, 0}, startRotation{1, 0, 0, 0}, targetRotation{1, 0, 0, 0};
};

}
