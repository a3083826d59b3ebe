#include "minigames/drag/Kelt_Camera.h"

#include "base/Noise.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/render/Camera.h"
#include "minigames/drag/Kelt_Events.h"
#include "minigames/drag/Kelt_IntroCamera.h"
#include "minigames/drag/Kelt_Player.h"

#include <algorithm>
#include <cmath>

KIND(Kelt_Camera, Component)
{
    FIELD(maxSpeedForMaxShake);
    FIELD(maxShakeMagnitude);
    FIELD(shakeFrequency);
    FIELD(minFOV);
    FIELD(maxFOV);
    FIELD(useIntroCamera);
}

using Space::Clamp01;

void Kelt_Camera::OnCreated()
{
    introCamera = Get<Kelt_IntroCamera>();
    if (introCamera)
        introCamera->SetEnabled(useIntroCamera);
}

void Kelt_Camera::OnEnabled()
{
    activeLifeTime = 0;
    Kelt_Events::OnPlayerFinished.Add(this, [this] { targetOpponent = nullptr; });
}

void Kelt_Camera::OnDisabled()
{
    Kelt_Events::OnPlayerFinished.RemoveAllOf(this);
}

void Kelt_Camera::OnLateFrame()
{
    if (!targetPlayer || Clock::Scale() < 0.01f)
        return;
    const float seconds = Clock::GameFrame();
    if (!introCamera || !introCamera->IsEnabled()) {
        activeLifeTime += seconds;
        Follow(seconds);
        Zoom(seconds);
    }
    Place(seconds);
}

void Kelt_Camera::Follow(float seconds)
{
    const float gap =
        targetOpponent ? targetPlayer->Object().Position().z - targetOpponent->Object().Position().z : 0;
    distance += (gap - distance) * Clamp01(5 * seconds * Clamp01(activeLifeTime));
    const float behind = Clamp01((distance + 10) / 10);
    const Vec3 wanted = distance < 0 ? Vec3(2.5f + 2.5f * behind, 0.8f, -9 + 15 * behind)
                                     : Vec3(5 - 2.5f * Clamp01(distance / 10), 0.8f, 14.5f);
    followOffset.x += (wanted.x - followOffset.x) * Clamp01(3 * seconds);
    followOffset.y += (wanted.y - followOffset.y) * Clamp01(3 * seconds);
    followOffset.z += (wanted.z - followOffset.z) * Clamp01(0.5f * seconds);
}

void Kelt_Camera::Zoom(float seconds)
{
    const float apart = std::abs(distance);
    constexpr float RoomForCar = 2.6f; // metres above and below, however near it passes
    const float target =
        std::max(glm::mix(maxFOV, minFOV, std::min(apart / 6, 1.0f)),
                 glm::degrees(2 * std::atan(RoomForCar / std::max(glm::length(followOffset), 1.0f))));
    impulseFOV = std::clamp(impulseFOV + (1 - impulseFOV) * Clamp01(4 * seconds), 0.5f, 2.0f);
    float& shown = Get<Camera>()->fieldOfView;
    shown += (target * impulseFOV - shown) * Clamp01(2 * seconds);
    const float wanted = (9 - 18 * std::min(apart / 10, 1.0f)) * Clamp01((apart - 5) / 5);
    roll += (wanted - roll) * Clamp01(5 * seconds);
}

void Kelt_Camera::Place(float seconds)
{
    const SceneObject& car = targetPlayer->Object();
    currentSpeed += (targetPlayer->speed - currentSpeed) * Clamp01(5 * seconds);
    const float strength = maxSpeedForMaxShake == 0 ? 0 : Clamp01(currentSpeed / maxSpeedForMaxShake);
    const auto at = float(std::fmod(Clock::GameTime(), 1000.0)) * shakeFrequency;
    const float aside = SmoothNoise(at, 0) - 0.5f, up = SmoothNoise(0, at) - 0.5f;
    const Vec3 shake = strength * maxShakeMagnitude * Vec3(aside * 1.5f, up * 1.5f, up);

    const Vec3 place = car.Position() + followOffset;
    const Vec3 focus = car.Position() - Vec3(0, 0.55f, 0); // the display is below the cars
    const Quat towards = Space::LookAlong(focus - place);
    Object().SetPositionAndRotation(place + towards * shake,
                                    towards * Space::FromEuler(1.5f * shake + Vec3(0, 0, roll)));
}
