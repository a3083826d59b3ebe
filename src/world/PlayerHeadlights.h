// Lights the road before the car that the player drives.
//
// The world's shaders get one beam as global values; the car's own lamps reach only what those don't draw.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <vector>

class CarController;
class CarLight;

class PlayerHeadlights final : public Component {
    MEMBERS_BY_NAME

public:
    Color color{1, 0.95f, 0.85f, 1};
    float lowBeamRange = 35;
    float lowBeamIntensity = 1.5f;
    float highBeamRange = 60;
    float highBeamIntensity = 2.1f;
    float outerAngle = 34; // degrees, from the beam's middle
    float innerAngle = 10;
    float pitchDown = 5;
    float fadeSeconds = 0.25f;

protected:
    void OnLateFrame() override;
    void OnDisabled() override;

private:
    void Collect();
    void LimitLights() const;
    void Publish() const;

    Ref<CarController> car;
    std::vector<Ref<CarLight>> lamps;
    double nextLightSetup = 0;
    float level = 0;
};
