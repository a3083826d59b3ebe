// What is done to the finished picture: two profiles of effects, one by day and one by night, as far as the
// player's settings and the graphics quality let them, and the haze of the hour.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/render/Curve.h"

class AtmosphericFog;
class Camera;
class EffectVolume;

class PostFxController final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<EffectVolume> day, night;
    // Over the hours of a day whose sun sets at 22.
    Curve fogDensity{{{0, 1},
                      {5, 1},
                      {7, 3.2f},
                      {8, 2.8f},
                      {10.5f, 0.2f},
                      {17, 0.2f},
                      {20.5f, 1.2f},
                      {22, 1.2f},
                      {23.5f, 1},
                      {24, 1}}};
    Curve fogMist{{{0, 0}, {4, 0}, {6.5f, 1}, {8.5f, 1}, {10.5f, 0}, {24, 0}}};
    Curve fogSunGlow{{{0, 1}, {7, 1.6f}, {9, 1}, {18, 1}, {21, 1.8f}, {22.5f, 1}, {24, 1}}};

    static void RefreshSettings(); // after a change of the player's switches

protected:
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    struct FogBase { // as its profile has it
        Ref<AtmosphericFog> fog;
        float density, falloff, start, sunScattering;
    };

    static void OnBeginCamera(const Ref<Camera>& camera);
    void ApplyQuality();
    void CopyProfile(EffectVolume& volume);
    void FadeCurve();
    void ApplyFogHour();

    static bool postProcessing, fxaa;
    static int settingsVersion;

    ListenerId cameraBegins{};
    int appliedQuality = -1;
    int appliedSettings = -1;
    std::vector<CurveKey> dayHueVsSatKeys; // as authored
    float curveFade = -1;
    std::vector<FogBase> fogs;
};
