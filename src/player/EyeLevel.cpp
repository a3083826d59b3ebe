#include "player/EyeLevel.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/physics/CharacterMover.h"

#include <algorithm>
#include <cmath>

KIND(Hearthforge::EyeLevel, Component)
{
    ORDER(-1); // before the eyes turn
    FIELD(height);
    FIELD(secondsToFollow);
}

namespace Hearthforge {

void EyeLevel::OnStarted()
{
    feet = Object().GetAbove<CharacterMover>();
    lastHeight = feet ? feet->Object().Position().y : 0;
}

void EyeLevel::OnLateFrame()
{
    if (!feet)
        return;
    const float now = feet->Object().Position().y;
    const float step = now - std::exchange(lastHeight, now);
    const bool isPutElsewhere = std::abs(step) > 1;
    if (isPutElsewhere)
        behind = 0;
    else if (feet->IsOnGround())
        behind = std::clamp(behind + step, -0.4f, 0.4f);
    behind *= std::exp(-Clock::GameFrame() / secondsToFollow);
    Object().SetLocalPosition({0, height - behind, 0});
}

}
