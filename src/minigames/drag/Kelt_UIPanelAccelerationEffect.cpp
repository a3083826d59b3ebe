#include "minigames/drag/Kelt_UIPanelAccelerationEffect.h"

#include "base/Noise.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/Rectangle.h"
#include "minigames/drag/Kelt_Camera.h"
#include "minigames/drag/Kelt_GameplayManager.h"
#include "minigames/drag/Kelt_Player.h"
#include "packages/vehicle/CarController.h"

#include <algorithm>
#include <cmath>

KIND(Kelt_UIPanelAccelerationEffect, Component)
{
    FIELD(scaleMultiplier);
    FIELD(minScale);
    FIELD(maxScale);
    FIELD(shakeFrequency);
    FIELD(shakeMagnitude);
    FIELD(fovBumpBadShift);
    FIELD(fovBumpGoodShift);
    FIELD(fovBumpPerfectShift);
    FIELD(fovBumpBadLaunch);
    FIELD(fovBumpGoodLaunch);
    FIELD(fovBumpPerfectLaunch);
}

void Kelt_UIPanelAccelerationEffect::OnEnabled()
{
    initialScale = Object().LocalScale();
    initialPosition = Get<Rectangle>()->Position();
    previousSpeed = 0;
}

void Kelt_UIPanelAccelerationEffect::OnDisabled()
{
    Object().SetLocalScale(initialScale);
    Get<Rectangle>()->SetPosition(initialPosition);
}

void Kelt_UIPanelAccelerationEffect::Kick(float factor)
{
    if (const Kelt_GameplayManager* race = Kelt_GameplayManager::Instance(); race && race->cameraController)
        race->cameraController->impulseFOV = factor;
}

void Kelt_UIPanelAccelerationEffect::Listen()
{
    Kelt_Player& player = *Kelt_GameplayManager::Instance()->spawnedPlayerVehicle;
    isListening = true;
    player.onShifted.Add(this, [this](ShiftQuality grade) {
        const float kicks[]{fovBumpBadShift, fovBumpGoodShift, fovBumpPerfectShift};
        Kick(kicks[size_t(grade)]);
    });
    player.onLaunched.Add(this, [this](LaunchQuality grade) {
        const float kicks[]{fovBumpBadLaunch, fovBumpGoodLaunch, fovBumpPerfectLaunch};
        Kick(kicks[size_t(grade)]);
    });
}

void Kelt_UIPanelAccelerationEffect::OnFrame()
{
    constexpr float Fastest = 240; // km/h
    const Kelt_GameplayManager* race = Kelt_GameplayManager::Instance();
    const float seconds = Clock::UnscaledFrame();
    if (!race || !race->spawnedPlayerVehicle || seconds <= 0)
        return;
    if (!isListening)
        Listen();
    const float speed = race->spawnedPlayerVehicle->Car().Speed();
    const float push = (speed - std::exchange(previousSpeed, speed)) / seconds;
    const float size = std::clamp(push * 2 * scaleMultiplier + 1, minScale, maxScale);
    Object().SetLocalScale(glm::mix(Object().LocalScale(), initialScale * size, std::min(5 * seconds, 1.0f)));

    const auto at = float(std::fmod(Clock::GameTime(), 1000.0)) * shakeFrequency;
    const Vec2 tremble = 2.0f * Vec2(SmoothNoise(at, 0) - 0.5f, SmoothNoise(0, at) - 0.5f);
    const Vec2 wanted = initialPosition + tremble * shakeMagnitude * std::clamp(speed / Fastest, 0.0f, 1.0f);
    Rectangle& panel = *Get<Rectangle>();
    panel.SetPosition(glm::mix(panel.Position(), wanted, std::min(8 * seconds, 1.0f)));
}
