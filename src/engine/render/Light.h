// The sun, or a lamp. Only the four lamps nearest to the camera shine; the sun alone throws shadows.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/ValueTypes.h"

enum class LightType : uint8_t { Sun, Point, Spot };
ENUM_NAMES(LightType, {"Sun", LightType::Sun}, {"Point", LightType::Point}, {"Spot", LightType::Spot});

class Light : public Component {
    MEMBERS_BY_NAME

public:
    LightType type = LightType::Point;
    Color color;
    float intensity = 1;
    float range = 10;
    float angle = 60; // the whole cone, in degrees
    float innerAngle = 40;
    bool throwsShadows = true;
    float shadowStrength = 1;
    int32_t layers = -1; // lamps that leave out layer 0 don't shine: the world's shaders see to headlights

    static const std::vector<Light*>& All(); // that are alive
    static Light* Sun();                     // the first that is alive

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};
