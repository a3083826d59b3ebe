#include "world/ChurchBell.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Members.h"
#include "ui/sound/GameAudio.h"
#include "world/DayNightManager.h"

#include <algorithm>

KIND(ChurchBell, Component)
{
    FIELD(stroke);
}

static constexpr float Apart = 2.4f; // seconds from stroke to stroke

// Where the hours fly by it would never be still, so it rings for a quarter of one at most.
static int32_t StrokesFor(int32_t hour, int32_t gameSpeed)
{
    const auto most = int32_t(900 / float(gameSpeed) / Apart);
    return std::clamp((hour + 11) % 12 + 1, 1, std::max(most, 1));
}

void ChurchBell::OnFrame()
{
    constexpr int32_t First = 7, Last = 22;
    const DayNightManager* clock = DayNightManager::Instance.Get();
    if (!clock)
        return;
    const auto hour = int32_t(clock->time / 3600);
    const int32_t before = std::exchange(lastHour, hour);
    if (before >= 0 && hour != before && hour >= First && hour <= Last)
        StartRoutine(Strike(StrokesFor(hour, clock->speed)));
}

Routine ChurchBell::Strike(int32_t strokes)
{
    for (; strokes > 0; --strokes) {
        GameAudio::PlayFrom(*Get<AudioSource>(), stroke);
        co_await Wait::Seconds(Apart);
    }
}
