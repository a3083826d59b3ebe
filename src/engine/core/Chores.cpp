/*
 * Grants one piece of work per frame and remembers the last frame in which somebody was turned
 * away.
 */
#include "engine/core/Chores.h"

#include "engine/core/Clock.h"

static int64_t latestFrame = -1, askedInVain = -1;

bool Chores::Begin()
{
    if (latestFrame == Clock::FrameCount()) {
        askedInVain = latestFrame;
        return false;
    }
    latestFrame = Clock::FrameCount();
    return true;
}

bool Chores::IsNobodyWaiting()
{
    // Turned away in frame 10, somebody counts as waiting in frame 11 only; the first test covers
    // the time before any refusal.
    return askedInVain < 0 || askedInVain + 1 != Clock::FrameCount();
}
