/*
 * Sets the eyes' local height each late frame to a fixed height plus an offset that fades. On the
 * ground a spring takes up each step of the feet; in the air the offset only fades, while the
 * speed of the fall is kept for the landing.
 */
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
    FIELD(stiffness);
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
    const float seconds = Clock::GameFrame();
    const float now = feet->Object().Position().y;
    const float step = now - std::exchange(lastHeight, now);
    const float fading = std::exp(-stiffness * seconds);
    // More than 1 in a single frame is no stair, so the eyes go along at once.
    const bool isPutElsewhere = std::abs(step) > 1;
    if (isPutElsewhere) {
        offset = speed = 0;
    } else if (feet->IsOnGround()) {
        // A spring without overshoot, solved for the whole frame.
        offset -= step;
        // After a step up of 0.2 the offset has dropped by 0.2, so the eyes start from their old
        // height and catch up.
        const float pull = speed + stiffness * offset;
        offset = (offset + pull * seconds) * fading;
        speed = (speed - stiffness * pull * seconds) * fading;
    } else if (seconds > 1e-4f) {
        offset *= fading;
        // At touchdown the spring starts with this speed: falling at 3 gives -3, which pushes the
        // eyes down.
        speed = step / seconds;
    }
    offset = std::clamp(offset, -0.4f, 0.4f);
    Object().SetLocalPosition({0, height + offset, 0});
}

}
