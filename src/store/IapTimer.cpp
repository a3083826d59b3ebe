/*
 * Keeps the end of a day-long countdown in the preferences, so that it runs on while the component
 * is disabled or the game is closed. Each frame writes what is left, and an end that is reached or
 * missing begins a new day. ResetTimer stops this until StartTimer or the next enabling.
 */
#include "store/IapTimer.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "hud/HudPart.h"
#include "store/OfferTime.h"

#include <fmt/format.h>

#include <algorithm>

KIND(IapTimer, Component)
{
    FIELD(timerText);
    OPERATION(StartTimer);
    OPERATION(ResetTimer);
}

static constexpr std::string_view PrefKey = "IapTimerEndTime"; // ticks, UTC
static constexpr int64_t Whole = IapTimer::TotalSeconds * Clock::TicksPerSecond;

// A clock that was ahead doesn't lengthen the day.
int64_t IapTimer::TicksLeft() const
{
    const int64_t left = OfferTime::Get(PrefKey) - Clock::UtcTicks();
    // StartTimer stores an end exactly one day ahead, so more than that means the clock was set
    // back; 0 makes the callers begin a new day.
    return left > Whole ? 0 : left;
}

void IapTimer::OnEnabled()
{
    IsRunning = true;
    if (TicksLeft() <= 0)
        StartTimer();
}

void IapTimer::OnFrame()
{
    if (!IsRunning)
        return;
    const int64_t left = std::max<int64_t>(TicksLeft(), 0);
    SetText(left / Clock::TicksPerSecond);
    if (left == 0)
        StartTimer();
}

void IapTimer::StartTimer()
{
    OfferTime::Set(PrefKey, Clock::UtcTicks() + Whole);
    Prefs::Save();
    IsRunning = true;
}

void IapTimer::ResetTimer()
{
    Prefs::Delete(PrefKey);
    Prefs::Save();
    IsRunning = false;
    // Shows the whole day, as 24h:00m:00s.
    SetText(TotalSeconds);
}

void IapTimer::SetText(int64_t seconds) const
{
    HudPart::Write(timerText,
                   fmt::format("{:02}h:{:02}m:{:02}s", seconds / 3600, seconds / 60 % 60, seconds % 60));
}
