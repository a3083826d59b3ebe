// Shows the hour of the game's clock in the sky, whatever the hours of sunrise and sunset, and tells
// everybody how dark it is.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/render/Curve.h"

class Light;

class DayNightVisuals final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<DayNightVisuals> Instance;
    static float NightFactor; // 0 by day, 1 by night

    // Over the sky's day, from 0 to 1.
    Gradient ambientColor; // in place of the sky's own light from all around
    Curve reflectionIntensity{
        {{0, 0.2f}, {0.22f, 0.2f}, {0.32f, 0.844f}, {0.68f, 0.844f}, {0.77f, 0.2f}, {1, 0.2f}}};
    float nightBrightness = 1.07f; // of that colour at full night
    // Degrees of the sun above the horizon: where it begins, and where it is complete.
    Vec2 shadowFade{3, 14};
    Vec2 sunFade{0, 8};
    Vec2 nightLightsFade{10, -4};

    static float ToSkyHour(float gameHour, float sunRise, float sunSet);
    static float Smooth(float from, float to, float value); // 0 to 1

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDestroyed() override;

private:
    void ShowAmbient(float day) const;
    void AdaptEyes();

    float sunShadowStrength = 1; // as found
    float indoors = 0;           // how far the eyes are used to the light of a room
};
