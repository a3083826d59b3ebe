/*
 * Compares the hour of the town's clock with the last one seen and, when a listed hour begins,
 * starts a routine that strikes three times.
 */
#include "world/ChurchBell.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Members.h"
#include "ui/sound/GameAudio.h"
#include "world/DayNightManager.h"

#include <algorithm>
#include <array>

KIND(ChurchBell, Component)
{
    FIELD(stroke);
}

// A day lasts minutes: who struck each hour would never be still.
static constexpr std::array Rings{9, 12, 18};

void ChurchBell::OnFrame()
{
    const DayNightManager* clock = DayNightManager::Instance.Get();
    if (!clock)
        return;
    const auto hour = int32_t(clock->time / 3600);
    const int32_t before = std::exchange(lastHour, hour);
    // The first hour seen never rings, so starting at 9:30 stays silent; going from 8 to 9 rings
    // once.
    if (before >= 0 && hour != before && std::ranges::count(Rings, hour) > 0)
        StartRoutine(Strike());
}

Routine ChurchBell::Strike()
{
    constexpr int Strokes = 3;
    constexpr float Apart = 2.4f; // seconds
    for (int struck = 0; struck < Strokes; ++struck) {
        GameAudio::PlayFrom(*Get<AudioSource>(), stroke);
        co_await Wait::Seconds(Apart);
    }
}
