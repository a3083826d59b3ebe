#include "minigames/online/RemoteMotion.h"

#include "engine/anim/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/render/Tint.h"

#include <algorithm>
#include <cmath>
#include <utility>

KIND(RemoteMotion, Component) {}

static Vec3 PlaceOf(const RoomWire::Pose& pose)
{
    return {pose.position[0], pose.position[1], pose.position[2]};
}

static Vec3 VelocityOf(const RoomWire::Pose& pose)
{
    return {pose.velocity[0], pose.velocity[1], pose.velocity[2]};
}

static Quat TurnOf(const RoomWire::Pose& pose)
{
    return glm::normalize(Quat(pose.rotation[3], pose.rotation[0], pose.rotation[1], pose.rotation[2]));
}

void RemoteMotion::OnStarted()
{
    engine = Get<AudioSource>();
    if (!driver)
        animator = Object().GetBelow<Animator>(true);
}

void RemoteMotion::Hear(const RoomWire::Pose& pose)
{
    constexpr float Leap = 10; // metres that nobody goes between two news
    if (!news.empty() && glm::distance(PlaceOf(news.back().pose), PlaceOf(pose)) > Leap)
        news.clear();
    if (news.empty())
        Object().SetPositionAndRotation(PlaceOf(pose), TurnOf(pose));
    // News come unevenly: they count from when they left.
    constexpr double Correction = 0.1, LongestDelay = 0.5;
    double heardAt = Clock::UnscaledTime();
    if (!news.empty()) {
        const double due = news.back().heardAt + uint16_t(pose.sentAt - news.back().pose.sentAt) / 1000.0;
        if (std::abs(heardAt - due) < LongestDelay)
            heardAt = due + Correction * (heardAt - due);
    }
    news.push_back({heardAt, pose});
}

void RemoteMotion::OnFrame()
{
    constexpr double Late = 0.13, LongestGuess = 0.25; // seconds
    if (news.empty())
        return;
    const double now = Clock::UnscaledTime() - Late;
    while (news.size() > 1 && news[1].heardAt <= now)
        news.pop_front();
    const News& from = news.front();
    Vec3 place = PlaceOf(from.pose);
    Quat turn = TurnOf(from.pose);
    if (news.size() > 1) {
        const News& to = news[1];
        const auto part =
            float(std::clamp((now - from.heardAt) / std::max(to.heardAt - from.heardAt, 0.001), 0.0, 1.0));
        place = glm::mix(place, PlaceOf(to.pose), part);
        turn = glm::slerp(turn, TurnOf(to.pose), part);
    } else // some were lost: it goes on as it went
        place += VelocityOf(from.pose) * float(std::clamp(now - from.heardAt, 0.0, LongestGuess));
    Object().SetPositionAndRotation(place, turn);

    const Vec3 velocity = VelocityOf(from.pose);
    const float ahead = glm::dot(velocity, turn * Space::Forward);
    if (animator)
        animator->SetFloat("Speed", glm::length(Vec3(velocity.x, 0, velocity.z)), 0.1f);
    if (driver)
        ShowCar(from.pose, ahead);
}

void RemoteMotion::ShowCar(const RoomWire::Pose& pose, float ahead)
{
    constexpr float FullLock = 35; // degrees
    wheels.Turn(ahead * Clock::UnscaledFrame(), pose.steering * FullLock);
    engine->pitch = 0.55f + 0.3f * pose.throttle + std::abs(ahead) * 0.035f;
    if (pose.isEngineOn != engine->IsPlaying())
        pose.isEngineOn ? engine->Play() : engine->Stop();
    driver->SetActive(pose.isDriverIn);
    if (pose.areLightsOn == std::exchange(areLightsOn, pose.areLightsOn))
        return;
    beams->SetActive(areLightsOn);
    const float glow = areLightsOn ? 1 : 0;
    lamps->color = {glow, glow, glow, 1};
    lamps->Apply();
}
