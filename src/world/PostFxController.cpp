/*
 * Works on private copies of the day and night profiles. When quality or settings change,
 * ApplyQuality makes the copies anew and notes their authored values. Each frame then weighs the
 * night volume, fades the day's colour curve and sets the fog, always starting from those noted
 * values so that nothing adds up. A static listener gives the player's switches to the game's
 * cameras.
 */
#include "world/PostFxController.h"

#include "engine/core/Members.h"
#include "engine/render/Camera.h"
#include "engine/render/Quality.h"
#include "engine/render/Renderer.h"
#include "engine/render/StandardEffects.h"
#include "startup/QorPlayerPref.h"
#include "world/AtmosphericFog.h"
#include "world/DayNightManager.h"
#include "world/DayNightVisuals.h"

#include <algorithm>
#include <cmath>

KIND(PostFxController, Component)
{
    FIELD(day);
    FIELD(night);
    FIELD(fogDensity);
    FIELD(fogMist);
    FIELD(fogSunGlow);
}

static constexpr int MediumQuality = 1;
static constexpr float LdrBloomThreshold = 0.85f, LdrExposureOffset = -0.67f;
static constexpr int CurveFadeSteps = 64;
static constexpr float MistFalloff = 2, MistStart = 0.6f;
static constexpr float FogCurveSunset = 22;

bool PostFxController::postProcessing = false;
bool PostFxController::fxaa = false;
int PostFxController::settingsVersion = 0;

void PostFxController::RefreshSettings()
{
    postProcessing = QorPlayerPref::PostProcessing.Get();
    fxaa = QorPlayerPref::Antialiasing.Get();
    // Every instance compares this count with the one it last applied, and so sees the change in
    // its next frame.
    ++settingsVersion;
}

void PostFxController::OnEnabled()
{
    RefreshSettings();
    cameraBegins = Renderer::CameraBegins().Add(&OnBeginCamera);
}

void PostFxController::OnDisabled()
{
    Renderer::CameraBegins().Remove(cameraBegins);
}

void PostFxController::OnBeginCamera(const Ref<Camera>& camera)
{
    if (camera->purpose != CameraPurpose::Game || camera->target)
        return;
    // Antialiasing alone also needs the camera's post-processing; the effects themselves are then
    // switched off in CopyProfile.
    camera->postProcessing = postProcessing || fxaa;
    camera->antialiasing = fxaa;
}

void PostFxController::OnFrame()
{
    if (night)
        night->weight = DayNightVisuals::NightFactor;
    // Comes before the fade and the fog, which write into the copies made here.
    if (appliedQuality != Quality::Level() || appliedSettings != settingsVersion)
        ApplyQuality();
    FadeCurve();
    ApplyFogHour();
}

void PostFxController::ApplyQuality()
{
    appliedQuality = Quality::Level();
    appliedSettings = settingsVersion;
    fogs.clear();
    dayHueVsSatKeys.clear();
    // No fade is ever negative, so FadeCurve is sure to write into the new copy.
    curveFade = -1;
    for (const Ref<EffectVolume>& volume : {day, night})
        if (volume && volume->sharedProfile)
            CopyProfile(*volume);
    // Read after the copying and before FadeCurve first changes the keys.
    if (const ColorCurves* curves = day && day->profile ? day->profile->Get<ColorCurves>().Get() : nullptr)
        dayHueVsSatKeys = curves->hueVsSat.value.keys;
}

// The haze stays whatever the player switches off: it hides where the view ends.
void PostFxController::CopyProfile(EffectVolume& volume)
{
    if (volume.profile)
        volume.profile->Destroy();
    // Each copy starts from the shared profile again; otherwise the exposure offset below would be
    // added once more at every change.
    volume.profile = volume.sharedProfile->Instantiate(&Object());
    for (VolumeEffect* effect : volume.profile->GetAllBelow<VolumeEffect>())
        effect->SetEnabled(postProcessing || effect->GetKind().IsA(*kindOf<AtmosphericFog>));
    const bool isLdr = appliedQuality <= MediumQuality;
    if (Bloom* bloom = volume.profile->Get<Bloom>()) {
        if (isLdr) {
            // Lowers a threshold of 1.1 to 0.85 but leaves one of 0.6 alone.
            bloom->threshold.Set(std::min<float>(bloom->threshold, LdrBloomThreshold));
            bloom->dirtIntensity.Set(0);
        }
        if (appliedQuality < MediumQuality)
            bloom->SetEnabled(false);
    }
    if (isLdr) {
        if (Vignette* vignette = volume.profile->Get<Vignette>())
            vignette->SetEnabled(false);
        if (Tonemapping* tone = volume.profile->Get<Tonemapping>())
            tone->SetEnabled(false);
        if (ColorAdjustments* colors = volume.profile->Get<ColorAdjustments>())
            colors->postExposure.Set(colors->postExposure + LdrExposureOffset);
    }
    if (AtmosphericFog* fog = volume.profile->Get<AtmosphericFog>())
        fogs.push_back({fog, fog->density, fog->heightFalloff, fog->startDistance, fog->sunScattering});
}

// By night every colour is as it is; in steps, since each makes the curve's picture anew.
void PostFxController::FadeCurve()
{
    // The factor is rounded to 64ths, so most small changes give the same fade and end at the next
    // test.
    const float fade = std::nearbyint(DayNightVisuals::NightFactor * CurveFadeSteps) / CurveFadeSteps;
    if (dayHueVsSatKeys.empty() || fade == curveFade)
        return;
    constexpr float Neutral = 0.5f;
    curveFade = fade;
    std::vector<CurveKey>& keys = day->profile->Get<ColorCurves>()->hueVsSat.value.keys;
    // Pulls each key towards the neutral 0.5: an authored 0.7 becomes 0.6 at half fade and 0.5 at
    // night.
    for (size_t i = 0; i < keys.size(); ++i)
        keys[i].value = (1 - fade) * (dayHueVsSatKeys[i].value - Neutral) + Neutral;
}

// Mist thickens the haze near the ground and pulls it closer.
void PostFxController::ApplyFogHour()
{
    const DayNightManager* clock = DayNightManager::Instance.Get();
    if (!clock)
        return;
    // Shifts the clock so that sunset falls on the curves' 22. With sunset at 20, 18:00 reads as
    // hour 20, and 23:00 gives 25, which the next line wraps to 1.
    const float shifted = clock->time / 3600 - (clock->sunSetHour - FogCurveSunset);
    const float hour = std::clamp(shifted - 24 * std::floor(shifted / 24), 0.0f, 24.0f);
    const float mist = std::clamp(fogMist.At(hour), 0.0f, 1.0f);
    for (const FogBase& base : fogs) {
        base.fog->density.Set(fogDensity.At(hour) * base.density);
        // Full mist makes the falloff three times the authored one and leaves 0.4 of the start
        // distance.
        base.fog->heightFalloff.Set((1 + MistFalloff * mist) * base.falloff);
        base.fog->startDistance.Set((1 - MistStart * mist) * base.start);
        base.fog->sunScattering.Set(fogSunGlow.At(hour) * base.sunScattering);
    }
}
