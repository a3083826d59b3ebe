#include "ui/UiPulseScale.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"

#include <cmath>
#include <numbers>

KIND(UiPulseScale, Component)
{
    FIELD(minScale);
    FIELD(maxScale);
    FIELD(period);
}

void UiPulseScale::OnEnabled()
{
    time = 0;
    Object().SetLocalScale(Vec3(minScale));
}

void UiPulseScale::OnFrame()
{
    if (period <= 0)
        return;
    time += Clock::UnscaledFrame();
    const float part = 0.5f - 0.5f * std::cos(2 * std::numbers::pi_v<float> * time / period);
    Object().SetLocalScale(Vec3(glm::mix(minScale, maxScale, part)));
}

void UiPulseScale::OnDisabled()
{
    Object().SetLocalScale(Vec3(minScale));
}
